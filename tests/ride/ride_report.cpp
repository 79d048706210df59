// Rides every level with drivers of different skill and prints how they did: time, longest flight, crashes.
//   ride_report [LEVEL] [trace]
#include <cstdio>
#include <map>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "game/data/bike_data.h"
#include "game/race/bike/simulated_race.h"
#include "tests/ride/ride_tables.h"

using namespace engine;
using namespace game;

namespace {

// What skill is worth: a plain rider always arrives, a careless one loses, a good one wins.
class Summary {
 public:
  void Add(const char* driver, const SimulatedRace& race) { times_[driver] = race.time; }
  void Judge(const std::string& level, int tier) {
    float plain = times_["plain"], careless = times_["careless"], good = times_["good"];
    ++races_;
    if (plain == 0) std::printf("! %s, tier %d: the plain rider does not arrive\n", level.c_str(), tier);
    if (good == 0) std::printf("! %s, tier %d: the good rider does not arrive\n", level.c_str(), tier);
    if (careless == 0) ++carelessCrashes_;
    if (plain == 0) return;
    if (careless > 0) carelessLoss_ += careless / plain - 1;
    if (good > 0) goodGain_ += 1 - good / plain;
  }
  void Print() const {
    if (races_ == 0) return;
    std::printf(
        "\n%d races: careless riders crash in %d and need %.0f %% more time in the others, good ones %.0f %% "
        "less\n",
        races_, carelessCrashes_, 100 * carelessLoss_ / std::max(races_ - carelessCrashes_, 1),
        100 * goodGain_ / races_);
  }

 private:
  std::map<std::string, float> times_;
  int races_ = 0, carelessCrashes_ = 0;
  float carelessLoss_ = 0, goodGain_ = 0;
};

}  // namespace

int main(int argc, char** argv) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  if (!ReadTables()) return 1;
  const char* only = argc > 1 ? argv[1] : "";
  bool detailed = argc > 2;
  Summary summary;
  std::printf("%-24s %5s %-9s %7s %7s %7s %6s %6s %6s  %s\n", "level", "tier", "driver", "time", "flight",
              "top", "land", "slips", "scrubs", "crash");
  for (const std::string& file : Resources::List("levels", ".xml")) {
    std::string level = file.substr(7, file.size() - 11);
    if (level.find(only) == std::string::npos) continue;
    for (int tier = 1; tier <= 5; ++tier) {
      for (const SimulatedRider::Habits* habits :
           {&SimulatedRider::kCareless, &SimulatedRider::kPlain, &SimulatedRider::kGood}) {
        PhysicsMapperInput stats;
        stats.SetStats(BikeData::FindByTier(tier)->GetBaseStats());
        std::vector<std::string> trace;
        SimulatedRace race = SimulatedRace::Run(level, stats, *habits, detailed ? &trace : nullptr);
        for (const std::string& line : trace) std::printf("    %s\n", line.c_str());
        std::printf("%-24s %5d %-9s %7.2f %7.2f %7.0f %6d %6d %6d  %s\n", level.c_str(), tier, habits->name,
                    race.time, race.longestFlight, race.topSpeed, race.landingBoosts, race.overshoots,
                    race.scrubs, race.crash.c_str());
        summary.Add(habits->name, race);
      }
      summary.Judge(level, tier);
    }
  }
  summary.Print();
}
