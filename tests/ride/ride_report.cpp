// Rides every level with drivers of different skill and prints how they did: time, longest flight, crashes.
// Rides that miss the goals of SkillTrial are marked with "!", and the program then fails.
//   ride_report [PART OF A LEVEL'S NAME] [trace]
#include <algorithm>
#include <array>
#include <cstdio>

#include "engine/core/engine.h"
#include "game/data/data_context.h"
#include "game/data/races/level_data.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/data/tables.h"
#include "tests/ride/skill_trial.h"

using namespace game;

namespace {

// The least, the middle and the most of some shares.
void PrintSpread(const char* what, std::vector<float> shares) {
  if (shares.empty()) return;
  // The middle is the element at half the size: of four sorted shares it is the third, not a mean
  // of two. The shares come by value, so sorting leaves the caller's order alone.
  std::ranges::sort(shares);
  std::printf("%s %.1f to %.1f %%, in the middle %.1f %%\n", what, 100 * shares.front(), 100 * shares.back(),
              100 * shares[shares.size() / 2]);
}

// A line a second.
void Trace(const std::string& scene, int tier, const SimulatedRider::Habits& habits) {
  // The race time at which the next line is due. Steps before it are passed over, so a line comes
  // from the first step at or after 0, 1, 2 seconds and so on.
  float next = 0;
  // Rides the race once more only to print it; the results in the table come from the trial's own
  // ride.
  SimulatedRace::Run(scene, SkillTrial::FirstBike(tier), habits, [&](const Bike& bike) {
    if (bike.RaceTime() < next) return;
    next += 1;
    std::printf("    %5.1f s %6.0f m  y %6.1f  %3.0f km/h  %s%s%s\n", bike.RaceTime(), bike.BodyPosition().x,
                bike.BodyPosition().y, bike.Speed(), bike.ControlDown() ? "held " : "free ",
                bike.Airborne() ? "air " : "", bike.InCorner() ? "corner" : "");
  });
}

// In how many corners of the ladder a kind of rider earns the third star, by the bike's tier.
struct ThirdStars {
  const char* driver;
  // Tiers count from 1 and the arrays from 0, hence the tier - 1 in Add. Both start at zero and
  // grow over the levels.
  std::array<int, SkillTrial::kTiers> corners{}, stars{};

  void Add(int tier, const SimulatedRace& race) {
    corners[static_cast<size_t>(tier - 1)] += race.corners;
    stars[static_cast<size_t>(tier - 1)] += race.threeStarDrifts;
  }
  void Print() const {
    std::printf("Three stars in corners, %-9s", driver);
    // Whole numbers, rounded down: 7 stars in 9 corners print 77 %. A tier without corners is
    // divided by 1 and prints 0 %.
    for (size_t i = 0; i < corners.size(); ++i)
      std::printf(" %3d %%", 100 * stars[i] / std::max(corners[i], 1));
    std::printf("  on bikes of tier 1 to %d\n", SkillTrial::kTiers);
  }
};

void PrintRides(const std::string& scene, int tier, const SkillTrial& trial, bool trace) {
  // Pairs the habits with the race ridden by them. The order must match, since the name in the row
  // comes from the habits and the numbers from the race.
  for (auto [habits, race] : {std::pair{&SimulatedRider::kCareless, &trial.careless},
                              {&SimulatedRider::kPlain, &trial.plain},
                              {&SimulatedRider::kGood, &trial.good}}) {
    if (trace) Trace(scene, tier, *habits);
    // The time against the plain rider's: 66 seconds against 60 give 0.1, printed as +10.0. It
    // stays 0 when either of them didn't arrive, as there is no time to compare.
    float difference = race->Arrived() && trial.plain.Arrived() ? race->time / trial.plain.time - 1 : 0;
    std::printf("%-22s %4d %-9s %6.2f %+6.1f %6.2f %4.0f %5d %6d %3d/%-2d %5d %6d  %s\n", scene.c_str(), tier,
                habits->name, race->time, 100 * difference, race->longestFlight, race->topSpeed,
                race->landingBoosts, race->cornerBoosts, race->threeStarDrifts, race->corners,
                race->overshoots, race->scrubs, race->crash.c_str());
  }
}

}  // namespace

int main(int argc, char** argv) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  // The tables must be read first: the levels below and the bikes of the trials come from them.
  if (!ReadShippedTables()) return 1;
  const char* only = argc > 1 ? argv[1] : "";
  std::printf("%-22s %4s %-9s %6s %6s %6s %4s %5s %6s %6s %5s %6s  %s\n", "level", "tier", "driver", "time",
              "%", "flight", "top", "lands", "drifts", "3 star", "slips", "scrubs", "crash");
  std::vector<float> losses, gains;
  ThirdStars careless{"careless"}, plain{"plain"}, good{"good"};
  int trials = 0, missed = 0;
  for (const LevelData& level : *DataContext::Current().tables->levels) {
    // Any part of the scene's name will do, and capitals matter.
    if (level.scene.find(only) == std::string::npos) continue;
    for (int tier = 1; tier <= SkillTrial::kTiers; ++tier) {
      SkillTrial trial = SkillTrial::Run(level.scene, tier);
      PrintRides(level.scene, tier, trial, argc > 2);
      // Levels outside the random pool are held only to the goal that the plain and the good rider
      // arrive.
      std::vector<std::string> misses = trial.Misses(level.inRandomPool);
      for (const std::string& miss : misses)
        std::printf("! %s, tier %d: %s\n", level.scene.c_str(), tier, miss.c_str());
      ++trials;
      // Counts trials, not sentences: a trial that misses two goals prints two lines but adds 1
      // here.
      missed += !misses.empty();
      // The sums at the end speak of the ladder only. Loss and Gain divide by the plain rider's
      // time, so he must have arrived.
      if (!level.inRandomPool || !trial.plain.Arrived()) continue;
      careless.Add(tier, trial.careless);
      plain.Add(tier, trial.plain);
      good.Add(tier, trial.good);
      // A careless rider who crashed still counts in the corners above, but his time would say
      // nothing about the loss.
      if (trial.careless.Arrived()) losses.push_back(trial.Loss());
      if (trial.good.Arrived()) gains.push_back(trial.Gain());
    }
  }
  std::printf("\n");
  PrintSpread("On the ladder, careless riders lose", losses);
  PrintSpread("On the ladder, good riders gain", gains);
  for (const ThirdStars* stars : {&careless, &plain, &good}) stars->Print();
  std::printf("%d of %d trials miss a goal\n", missed, trials);
  // A name that fits no level also fails, so that a run without rides can't pass for a good one.
  return missed > 0 || trials == 0;
}
