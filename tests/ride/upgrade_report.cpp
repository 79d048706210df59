// How many seconds each upgrade of a bike saves, on every ladder level.
#include <algorithm>
#include <array>
#include <cstdio>
#include <iterator>
#include <numeric>

#include "engine/core/engine.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/race/autopilot/simulated_race.h"
#include "tests/ride/ride_tables.h"

using namespace game;

namespace {

struct Step {
  const char* name;
  BikeUpgradeProgress levels;
};

constexpr Step kSteps[] = {{"as new", {}},
                           {"engine", {.engineLevel = 1}},
                           {"tires", {.tiresLevel = 1}},
                           {"suspension", {.suspensionLevel = 1}},
                           {"gearbox", {.gearboxLevel = 1}},
                           {"all at 1", {1, 1, 1, 1, 0}},
                           {"all at 3", {3, 3, 3, 3, 0}},
                           {"all at 5", {5, 5, 5, 5, 0}}};

// The better half of some rides with slightly different reactions: a crash costs more than any upgrade saves.
float Ride(const std::string& scene, const BikeData& bike, const BikeUpgradeProgress& levels,
           SimulatedRider::Habits habits) {
  PhysicsMapperInput input;
  input.SetStats(PlayerData().GetBikeStats(&bike, levels.engineLevel, levels.tiresLevel,
                                           levels.suspensionLevel, levels.gearboxLevel, levels.bikeRank));
  std::array<float, 10> times;
  habits.reaction -= 0.04f;
  for (float& time : times) {
    time = SimulatedRace::Run(scene, input, habits).time;
    if (time == 0) time = 200;  // never arrived
    habits.reaction += 0.009f;
  }
  std::ranges::sort(times);
  return std::accumulate(times.begin(), times.begin() + 5, 0.0f) / 5;
}

}  // namespace

int main(int argc, char** argv) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  if (!ReadTables()) return 1;
  const BikeData* bike = BikeData::Find(argc > 1 ? argv[1] : "BIKE_TIER_1_KTM_125XC");
  if (!bike) return 2;
  for (const SimulatedRider::Habits* habits : {&SimulatedRider::kPlain, &SimulatedRider::kGood}) {
    std::printf("%-22s", habits->name);
    for (const Step& step : kSteps) std::printf(" %10s", step.name);
    std::printf("\n");
    std::array<float, std::size(kSteps)> saved{};
    int count = 0;
    for (const LevelData& level : *DataContext::Current().tables->levels) {
      if (!level.inRandomPool) continue;
      std::printf("%-22s", level.id.c_str());
      float asNew = 0;
      for (size_t i = 0; i < std::size(kSteps); ++i) {
        float time = Ride(level.scene, *bike, kSteps[i].levels, *habits);
        if (i == 0) asNew = time;
        saved[i] += asNew - time;
        std::printf(" %10.2f", time);
      }
      std::printf("\n");
      ++count;
    }
    std::printf("%-22s", "saves on average");
    for (float seconds : saved) std::printf(" %10.2f", seconds / count);
    std::printf("\n\n");
  }
}
