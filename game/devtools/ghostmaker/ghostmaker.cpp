// Records opponents for one level: simulated riders of different skill on bikes of different tiers.
#include <fcntl.h>
#include <sys/file.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/math/numbers.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghost_data.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/devtools/fingerprint.h"
#include "game/race/autopilot/simulated_race.h"
#include "game/race/bike/ghost_recorder.h"
#include "game/race/track/level_file.h"

namespace {

using namespace game;
namespace fs = std::filesystem;

constexpr const char* kUsage =
    "usage: ghostmaker CONTENT LEVEL [FOLDER...]\n"
    "Records rides into CONTENT/generated/ghosts/LEVEL/BIKE-HABITS-POWER.ghost, and into RACE.duel those of\n"
    "the tutorial's opponents. They stay when neither the level, the tables nor any file in the folders has\n"
    "changed since. LEVEL/road holds a number for the road.\n";

enum Condition { Worn, New, Upgraded };

struct Ride {
  const char* bike;
  Condition condition;
  SimulatedRider::Habits habits;
};

constexpr SimulatedRider::Habits Launched(SimulatedRider::Habits habits, float launch) {
  habits.launch = launch;
  return habits;
}
constexpr auto kCareless = SimulatedRider::kCareless, kPlain = Launched(SimulatedRider::kPlain, 0.4f),
               kGood = Launched(SimulatedRider::kGood, 0.8f), kDaring = Launched(SimulatedRider::kDaring, 1);
// A rider who lets go of the throttle in the air, but not before corners.
constexpr SimulatedRider::Habits kHasty{
    "hasty", SimulatedRider::InCorners::Holds, SimulatedRider::InTheAir::LetsGo, false, false, 0.25f, 0.2f};

// From somebody's first race to the best there is. The server plays a ride a few per cent faster or slower
// for every time in between, so neighbours must not lie far apart. From the careless, plain and good ones it
// learns what skill and a better bike are worth on this level (server/riders/course.h). Opponents are seen on
// bikes of their own, so a new bike needs no ride here.
constexpr Ride kRides[] = {
    {"BIKE_TIER_1_KTM_125XC", Worn, kCareless},  {"BIKE_TIER_1_KTM_85SX", New, kCareless},
    {"BIKE_TIER_3_HALBREK_250", New, kCareless}, {"BIKE_TIER_2_UNBRANDED_250", New, kHasty},
    {"BIKE_TIER_5_HALBREK_450", New, kCareless}, {"BIKE_TIER_1_UNBRANDED_125", Worn, kPlain},
    {"BIKE_TIER_1_KTM_125XC", New, kPlain},      {"BIKE_TIER_2_UNBRANDED_250", New, kPlain},
    {"BIKE_TIER_3_HALBREK_250", New, kPlain},    {"BIKE_TIER_5_UNBRANDED_450", New, kPlain},
    {"BIKE_TIER_1_KTM_85SX", New, kGood},        {"BIKE_TIER_3_UNBRANDED_250", New, kGood},
    {"BIKE_TIER_5_HALBREK_450", New, kGood},     {"BIKE_TIER_5_UNBRANDED_450", Upgraded, kGood},
    {"BIKE_TIER_4_HALBREK_350", New, kDaring}};
constexpr int kAll = 99;  // upgrade levels

// A new player's first opponents. The Dog and Dalen set out as if nobody could beat them, and run wide in the
// last bends, where a beginner goes past. In the second race Dalen has the bike that nobody beats.
struct Duel {
  const char *race, *level;
  float bikeQuality;
  SimulatedRider::Habits habits;
};
constexpr SimulatedRider::Habits Tiring(SimulatedRider::Habits habits, float launch, float at) {
  habits.launch = launch;
  habits.tiresAt = at;
  return habits;
}
constexpr Duel kDuels[] = {{"RACE_1", "Desert_low_04_FTUE1", 30, Tiring(SimulatedRider::kGood, 1, 225)},
                           {"RACE_2", "Desert_low_04_FTUE2", 60, Launched(SimulatedRider::kPlain, 0.3f)},
                           {"RACE_3", "Desert_low_04_FTUE2", 35, Tiring(SimulatedRider::kPlain, 0.65f, 600)}};

// What the rides depend on, besides the folders of code that the build names.
std::vector<fs::path> TablesAndTrack(const fs::path& content, const std::string& level) {
  return {content / "tables/physics_mapper.json",
          content / "tables/bike_upgrades.json",
          content / "tables/bikes_2_3_2.json",
          content / "race/bike.xml",
          content / "generated/scenes" / (level + ".xml"),
          content / "generated/levels" / (level + ".ride")};
}

// Another number when the road runs at other heights. Compilers differ in the last digits, and recipes name
// round heights, so no whole metre ends at one.
std::string NumberOfRoad(const std::vector<Vec3>& strip) {
  constexpr float kStep = 10, kMetreEnds = 0.41f;  // metres
  std::string heights;
  float x = strip.empty() ? 0 : strip.front().x;
  for (size_t i = 2; i < strip.size(); i += 2) {  // from one cross line to the next
    const Vec3 &from = strip[i - 2], &to = strip[i];
    for (; x < to.x; x += kStep) {
      const float height = std::lerp(from.y, to.y, (x - from.x) / (to.x - from.x));
      heights += std::to_string(std::lround(std::floor(height - kMetreEnds))) + " ";
    }
  }
  return std::to_string(HashName(heights.data(), heights.size()));
}

// The ride that has just ended.
bool Save(const SimulatedRace& race, const fs::path& file) {
  GhostData ghost(GhostRecorder::RawData(), static_cast<int>(race.time * 1000));
  const std::vector<uint8_t> bytes = ghost.ConvertToRawBinary(PhysicsMapper::VerificationData());
  if (WriteFileSafely(file, {reinterpret_cast<const char*>(bytes.data()), bytes.size()})) return true;
  std::fprintf(stderr, "%s can't be written\n", file.c_str());
  return false;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 3) {
    std::fputs(kUsage, stderr);
    return 2;
  }
  fs::path content = argv[1];
  std::string level = argv[2];
  fs::path folder = content / "generated/ghosts" / level;
  // Two builds of one checkout take turns; the second one finds all recordings done.
  int turn = open((content / "generated/levels" / (level + ".ride")).c_str(), O_RDONLY | O_CLOEXEC);
  if (turn >= 0) flock(turn, LOCK_EX);
  std::vector<fs::path> madeFrom = TablesAndTrack(content, level);
  madeFrom.insert(madeFrom.end(), argv + 3, argv + argc);
  const std::string key = FingerprintOf(madeFrom);
  if (ReadFile(folder / "key") == key) return 0;

  Engine engine({.headless = true, .content = content});
  if (!ReadShippedTables()) return 1;

  const std::optional<RiddenShapes> shapes = RiddenShapes::Read(
      ReadFile(content / "generated/levels" / (level + RiddenShapes::kSuffix)).value_or(""));
  if (!shapes) return std::fprintf(stderr, "%s has no road\n", level.c_str()), 1;

  fs::remove_all(folder);
  fs::create_directories(folder);
  if (!WriteFileSafely(folder / "road", NumberOfRoad(shapes->strip.vertices))) return 1;
  for (const Ride& ride : kRides) {
    const BikeData* bike = BikeData::Find(ride.bike);
    if (!bike) {
      std::fprintf(stderr, "there is no bike %s\n", ride.bike);
      return 1;
    }
    BikeStats points = ride.condition == New ? bike->GetBaseStats()
                       : ride.condition == Worn
                           ? BikeStats{}
                           : PlayerData().GetBikeStats(bike, {kAll, kAll, kAll, kAll, kAll});
    PhysicsMapperInput stats;
    stats.SetStats(points);
    SimulatedRace race = SimulatedRace::Run(level, stats, ride.habits);
    if (race.time == 0) continue;  // nobody races against a wreck
    int power = (points.topSpeed + points.acceleration + points.suspension + points.traction) / 4;
    const std::string name = bike->id + "-" + ride.habits.name + "-" + std::to_string(power);
    if (!Save(race, folder / (name + ".ghost"))) return 1;
  }
  for (const Duel& duel : kDuels) {
    if (level != duel.level) continue;
    PhysicsMapperInput stats;
    stats.SetStatsForTutorial(duel.bikeQuality);
    const SimulatedRace race = SimulatedRace::Run(level, stats, duel.habits);
    if (!race.Arrived()) std::fprintf(stderr, "%s ends at %s\n", duel.race, race.crash.c_str());
    if (!race.Arrived() || !Save(race, folder / (std::string(duel.race) + ".duel"))) return 1;
  }
  return WriteFileSafely(folder / "key", key) ? 0 : 1;
}
