/*
 * Rides the shipped levels with simulated riders to see that skill pays, that beginners arrive and
 * that better statistics make a bike faster. The rides run in an engine without a window and need
 * the shipped tables, which are read after the engine is made. The last two tests ride nothing:
 * they feed made-up times to the judges, UpgradeTrial and SkillTrial, to show what these count as
 * a loss or a missed goal.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "game/data/data_context.h"
#include "game/data/races/level_data.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/data/tables.h"
#include "tests/ride/skill_trial.h"
#include "tests/ride/upgrade_trial.h"

namespace game {
namespace {

using Rider = SimulatedRider;
using testing::IsEmpty;

// The levels are dealt out among several tests, so that they run side by side and new ones are never
// forgotten.
constexpr int kHands = 16;

// The parameter is the number of the hand. An empty hand passes without a ride, which is why SetUp
// insists that there are levels at all.
class Balance : public testing::TestWithParam<int> {
 protected:
  void SetUp() override {
    ASSERT_TRUE(ReadShippedTables());
    const std::vector<LevelData>& all = *DataContext::Current().tables->levels;
    ASSERT_FALSE(all.empty());
    // Every sixteenth level, starting at the hand's own number: hand 3 gets levels 3, 19, 35 and
    // so on. The pointers lead into the loaded table, so it must not be replaced during the test.
    for (auto i = static_cast<size_t>(GetParam()); i < all.size(); i += kHands) levels.push_back(&all[i]);
  }

  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  std::vector<const LevelData*> levels;
};

// Misses gives the goals that weren't reached, in words, so a failure says what is wrong. Whether
// the level is in the random pool decides how strict it is.
TEST_P(Balance, SkillPaysOnEveryTiersFirstBike) {
  for (const LevelData* level : levels)
    for (int tier = 1; tier <= SkillTrial::kTiers; ++tier)
      EXPECT_THAT(SkillTrial::Run(level->scene, tier).Misses(level->inRandomPool), IsEmpty())
          << level->scene << ", tier " << tier;
}

// People are slower than the good rider and don't aim. What the game tells them to do must not throw them
// off, and no gap may be the end of those who ride with care.
TEST_P(Balance, BeginnersArrive) {
  constexpr Rider::Habits kSlow{"slow", Rider::InCorners::Eases, Rider::InTheAir::LetsGo, false, false, 0.4f};
  constexpr Rider::Habits kEager{
      "tap, then hold", Rider::InCorners::Eases, Rider::InTheAir::Holds, true, true, 0.2f};
  constexpr Rider::Habits kTimid{
      "timid", Rider::InCorners::Eases, Rider::InTheAir::LetsGo, false, false, 0.25f, 0, 0, 50};
  // The slow rider also gets a strong bike, because more speed can carry him too far where the
  // first bike lands well.
  PhysicsMapperInput best;
  best.SetStatsForTutorial(100);
  for (const LevelData* level : levels)
    for (auto [habits, bike] : {std::pair{&kSlow, SkillTrial::FirstBike(1)},
                                {&kEager, SkillTrial::FirstBike(1)},
                                {&kTimid, SkillTrial::FirstBike(1)},
                                {&kSlow, best}})
      EXPECT_EQ(SimulatedRace::Run(level->scene, bike, *habits).crash, "")
          << level->scene << ", " << habits->name;
}

// The end of the range is left out, so the hands are 0 to 15.
INSTANTIATE_TEST_SUITE_P(Levels, Balance, testing::Range(0, kHands));

// Parts also carry top speed, which would hide a statistic that does harm. So each is raised alone.
class Statistics : public testing::TestWithParam<Rider::Habits> {};

TEST_P(Statistics, EachMakesTheBikeFaster) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  ASSERT_TRUE(ReadShippedTables());
  using Stats = PhysicsMapperInput;
  // The times of the unchanged bike are taken once and serve as the measure for all four
  // statistics.
  std::vector<float> asNew = UpgradeTrial::Times(SkillTrial::FirstBike(1), GetParam(), 1);
  for (auto [name, statistic] : {std::pair{"top speed", &Stats::topSpeed},
                                 {"acceleration", &Stats::acceleration},
                                 {"suspension", &Stats::suspension},
                                 {"traction", &Stats::traction}}) {
    Stats better = SkillTrial::FirstBike(1);
    // Each round starts from a fresh first bike, so the gains don't add up.
    better.*statistic = 1;
    EXPECT_GT(Saving::Between(asNew, UpgradeTrial::Times(better, GetParam(), 1)).seconds, 0) << name;
  }
}

// The rider's name becomes part of the test's name, where GoogleTest allows just letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(Riders, Statistics, testing::Values(Rider::kCareless, Rider::kPlain, Rider::kGood),
                         [](const auto& rider) { return rider.param.name; });

TEST(UpgradeTrial, TellsALossFromBadLuck) {
  // The fourth pair is left out because one time is 0. The others differ by -0.5, -0.4 and -0.6,
  // on average -0.5.
  Saving steady = Saving::Between({60, 50, 70, 0}, {60.5f, 50.4f, 70.6f, 80});
  // The differences are 1, -2 and 0, on average -0.33, but they scatter too much to prove a loss.
  Saving luck = Saving::Between({60, 50, 70}, {59, 52, 70});
  EXPECT_NEAR(steady.seconds, -0.5f, 1e-4f) << "a crash has no time";
  // A single step is blamed when its loss is steady, so luck passes as step 1. The sum of all
  // steps gets no such allowance, and there the same 0.33 s is reported.
  EXPECT_THAT((UpgradeTrial{{luck, steady}, {1, 0}}.Misses()), testing::ElementsAre("step 2 loses 0.50 s"));
  EXPECT_THAT((UpgradeTrial{{luck}, luck}.Misses()), testing::ElementsAre("all steps together lose 0.33 s"));
  EXPECT_THAT((UpgradeTrial{{luck}, {1, 0}, 2}.Misses()), testing::ElementsAre("rides that don't arrive: 2"));
}

TEST(SkillTrial, NamesEveryMissedGoal) {
  auto misses = [](float careless, float plain, float good, bool ladder = true) {
    return SkillTrial{{.time = careless}, {.time = plain}, {.time = good}}.Misses(ladder).size();
  };
  // Against 100 s for the plain rider, the careless one must be about 15 percent slower and the
  // good one about 8 percent faster. These times lie just inside both limits, 114.9 and 92.1 just
  // outside.
  EXPECT_EQ(misses(115.1f, 100, 91.9f), 0u);
  EXPECT_EQ(misses(0, 100, 91.9f), 0u) << "careless riders may crash";
  EXPECT_EQ(misses(114.9f, 100, 92.1f), 2u);
  // Outside the ladder the distances between riders don't count.
  EXPECT_EQ(misses(114.9f, 100, 92.1f, false), 0u);
  // A time of 0 means that the rider didn't arrive. For the plain rider that is a miss even
  // outside the ladder.
  EXPECT_EQ(misses(120, 0, 90, false), 1u);
  EXPECT_EQ(misses(120, 100, 0), 1u);
}

}  // namespace
}  // namespace game
