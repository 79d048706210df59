// For level designers: how fast real riders take each jump of a level, how long they fly, and where on the
// landing slope they come down: 0 is its top, 1 its foot.
#include <algorithm>
#include <cstdio>

#include "engine/core/engine.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/race/autopilot/simulated_race.h"

using namespace game;

namespace {

struct Jump {
  float lip, speed, time, touchdown, place;
};

// The landing slope that a flight from `lip` to `touchdown` was meant for, as the share of it that was
// reached.
float PlaceOnLanding(float lip, float touchdown) {
  for (float x = lip + 3; x < lip + 120; x += 0.5f) {
    const TrackFeature* zone = TrackRoot::FindTrackFeature({x, 0, 0});
    if (!zone || zone->type != TrackFeature::Type::Downhill) continue;
    float end = x;
    while (TrackRoot::FindTrackFeature({end, 0, 0}) == zone) end += 0.5f;
    return (touchdown - x) / (end - x);
  }
  return 9;
}

std::vector<Jump> Ride(const std::string& level, int tier, const SimulatedRider::Habits& habits) {
  PhysicsMapperInput stats;
  stats.SetStats(BikeData::FindByTier(tier)->GetBaseStats());
  std::vector<Jump> jumps;
  float lip = 0, speed = 0, time = 0;
  SimulatedRace race = SimulatedRace::Run(level, stats, habits, [&](const Bike& bike) {
    if (bike.Airborne()) {
      if (time == 0) lip = bike.BodyPosition().x, speed = bike.Speed();
      time += Time::fixedStep;
    } else {
      float touchdown = bike.BodyPosition().x;
      if (time > 0.5f) jumps.push_back({lip, speed, time, touchdown, PlaceOnLanding(lip, touchdown)});
      time = 0;
    }
  });
  std::printf("%s, tier %d, %s: %.1f s%s%s\n", level.c_str(), tier, habits.name, race.time,
              race.crash.empty() ? "" : ", crash at ", race.crash.c_str());
  return jumps;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 2) return std::fprintf(stderr, "usage: jump_report LEVEL...\n"), 2;
  Engine engine({.headless = true, .content = CONTENT_DIR});
  if (!ReadShippedTables()) return 1;
  for (int i = 1; i < argc; ++i)
    for (auto [tier, habits] : {std::pair{1, &SimulatedRider::kPlain},
                                {1, &SimulatedRider::kGood},
                                {3, &SimulatedRider::kGood},
                                {5, &SimulatedRider::kGood}}) {
      std::string line;
      for (const Jump& jump : Ride(argv[i], tier, *habits)) {
        char text[80];
        std::snprintf(text, sizeof text, "  %4.0f m %3.0f km/h %.1f s %5.2f |", jump.lip, jump.speed,
                      jump.time, jump.place);
        line += text;
      }
      std::printf("%s\n", line.c_str());
    }
}
