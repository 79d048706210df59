#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "game/data/level_data.h"
#include "tests/ride/ride_tables.h"
#include "tests/ride/skill_trial.h"

namespace game {
namespace {

using Rider = SimulatedRider;
using testing::IsEmpty;

// The levels are dealt out among several tests, so that they run side by side and new ones are never
// forgotten.
constexpr int kHands = 16;

class Balance : public testing::TestWithParam<int> {
 protected:
  void SetUp() override {
    ASSERT_TRUE(ReadTables());
    const std::vector<LevelData>& all = *DataContext::Current().tables->levels;
    ASSERT_FALSE(all.empty());
    for (auto i = static_cast<size_t>(GetParam()); i < all.size(); i += kHands) levels.push_back(&all[i]);
  }

  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  std::vector<const LevelData*> levels;
};

TEST_P(Balance, SkillPaysOnEveryTiersFirstBike) {
  for (const LevelData* level : levels)
    for (int tier = 1; tier <= SkillTrial::kTiers; ++tier)
      EXPECT_THAT(SkillTrial::Run(level->scene, tier).Misses(level->inRandomPool), IsEmpty())
          << level->scene << ", tier " << tier;
}

// People are slower than the good rider and don't aim. What the game tells them to do must not throw them
// off.
TEST_P(Balance, BeginnersArrive) {
  constexpr Rider::Habits kSlow{"slow", Rider::InCorners::Eases, Rider::InTheAir::LetsGo, false, false, 0.4f};
  constexpr Rider::Habits kEager{
      "tap, then hold", Rider::InCorners::Eases, Rider::InTheAir::Holds, true, true, 0.2f};
  PhysicsMapperInput best;
  best.SetStatsForTutorial(100);
  for (const LevelData* level : levels)
    for (auto [habits, bike] :
         {std::pair{&kSlow, SkillTrial::FirstBike(1)}, {&kEager, SkillTrial::FirstBike(1)}, {&kSlow, best}})
      EXPECT_EQ(SimulatedRace::Run(level->scene, bike, *habits).crash, "")
          << level->scene << ", " << habits->name;
}

INSTANTIATE_TEST_SUITE_P(Levels, Balance, testing::Range(0, kHands));

TEST(SkillTrial, NamesEveryMissedGoal) {
  auto misses = [](float careless, float plain, float good, bool ladder = true) {
    return SkillTrial{{.time = careless}, {.time = plain}, {.time = good}}.Misses(ladder).size();
  };
  EXPECT_EQ(misses(115.1f, 100, 91.9f), 0u);
  EXPECT_EQ(misses(0, 100, 91.9f), 0u) << "careless riders may crash";
  EXPECT_EQ(misses(114.9f, 100, 92.1f), 2u);
  EXPECT_EQ(misses(114.9f, 100, 92.1f, false), 0u);
  EXPECT_EQ(misses(120, 0, 90, false), 1u);
  EXPECT_EQ(misses(120, 100, 0), 1u);
}

}  // namespace
}  // namespace game
