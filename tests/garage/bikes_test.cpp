/*
 * Tests the garage's bike figures against small tables: the layers of the performance bar, the
 * effect of the next upgrade step, progress in rank and the colours of tech tree paths. The
 * fixture fills the shared tables and points the shared context at its own player; its tests then
 * change that player and ask again.
 */
#include <gtest/gtest.h>

#include "game/data/bikes/tech_tree.h"
#include "game/garage/bikes/bike_performance_panel.h"
#include "game/garage/bikes/getting/tech_tree_view.h"
#include "game/garage/bikes/upgrades/rank_bar.h"

namespace game {
namespace {

// One bike with two engine steps and a rank, and a tree in which it leads to two others.
class Bikes : public testing::Test {
 protected:
  Bikes() {
    Tables& tables = *DataContext::Current().tables;
    // Stats go up to 100 and are shown on a scale up to 1000, so a topSpeed of 24 appears as 240.
    tables.Parse("bikes_2_3_2", R"({"maxBikePerformance":100,"maxBikeVisualPower":1000,
        "bikes":[{"id":"A","upgradeId":"A"},{"id":"B","upgradeId":"B"},{"id":"C","upgradeId":"B"}]})");
    tables.Parse("bike_upgrades", R"({"bikes":[{"id":"A",
        "baseStats":{"topSpeed":20,"acceleration":20,"suspension":20,"traction":20},
        "upgrades":{"engine":[{"statChanges":{"topspeed":4}},{"statChanges":{"topspeed":4}}],
                    "rank":[{"price":{"BIKE_RANK_TOKEN":3}}]}}]})");
    tables.Parse("tech_tree", R"({"techTrees":[{"id":"T","rootNodes":["a"],"nodeData":[
        {"id":"a","unlockBikeId":"A","connectedNodes":["b","soon"]},
        {"id":"b","unlockBikeId":"B","connectedNodes":["c"]},
        {"id":"c","unlockBikeId":"C"},{"id":"soon","comingSoon":true}]}]})");
    DataContext::Current().player = &player;
  }
  // player is a member and dies with the fixture, so the shared pointer must be cleared.
  ~Bikes() override { DataContext::Current().player = nullptr; }

  const char* Path(const std::vector<std::string>& nodes) {
    return TechTreeConnector::ColorOf(*TechTreeData::Find("T"), nodes);
  }
  PlayerData player;
};

TEST(PerformanceBar, ShowsSmallChangesLargerThanTheyAre) {
  using Layers = BikePerformanceBar::Layers;
  struct Case {
    const char* what;
    int value, mentors, gain, loss;
    // Where each layer ends along the bar, not how wide it is.
    Layers ends;
  };
  // A change is drawn at least 50 wide: a gain of 10 reaches 350, and a loss of 10 runs from 250
  // to 300 and pushes the other layers down. The value includes the mentors' share, so 300 with 70
  // leaves 230 for main.
  for (const Case& each : {
           Case{"the bike alone", 300, 0, 0, 0, {.main = 300}},
           Case{"a small gain", 300, 0, 10, 0, {.main = 300, .increment = 350}},
           Case{"a large gain", 300, 0, 80, 0, {.main = 300, .increment = 380}},
           Case{"mentors", 300, 70, 0, 0, {.main = 230, .mentor = 300}},
           Case{"a loss", 300, 70, 0, 10, {.main = 180, .mentor = 250, .decrement = 300}},
           Case{"mentors of a weak bike", 30, 20, 0, 0, {.main = 0, .mentor = 50}},
       })
    EXPECT_EQ(Layers::Of(each.value, each.mentors, each.gain, each.loss), each.ends) << each.what;
}

TEST_F(Bikes, ShowWhatTheNextStepBrings) {
  const BikeData* bike = BikeData::Find("A");
  auto next = [&] { return BikePerformanceBar::GetStatsForNextUpgrade(bike, UpgradeType::Engine).topSpeed; };
  EXPECT_EQ(next(), 240);
  // Only topSpeed rises, to 24. The mean of 24, 20, 20 and 20 is 21, shown as 210.
  EXPECT_EQ(BikePerformancePanel::GetUpgradedBikePower(bike, UpgradeType::Engine), 210);
  player.bikeUpgrades["A"].engineLevel = 2;
  EXPECT_EQ(next(), 280) << "there is no step left";
  EXPECT_EQ(BikePerformancePanel::GetUpgradedBikePower(bike, UpgradeType::Engine), 0);
}

TEST_F(Bikes, RiseInRankWithTheLastToken) {
  const BikeData* bike = BikeData::Find("A");
  player.bikeRankTokens["A"] = 2;
  EXPECT_FALSE(RankProgress::Of(bike).Ready());
  EXPECT_EQ(RankProgress::Of(bike).Text(), "2/3");
  player.bikeRankTokens["A"] = 3;
  EXPECT_TRUE(RankProgress::Of(bike).Ready());
  player.bikeUpgrades["A"].bikeRank = 1;
  EXPECT_TRUE(RankProgress::Of(bike).maxed);
  // The three tokens are still there, but the table has a single rank step.
  EXPECT_FALSE(RankProgress::Of(bike).Ready());
}

TEST_F(Bikes, ColourThePathsBetweenThem) {
  EXPECT_STREQ(Path({"a", "soon"}), "TECH_TREE_PATH_PURCHASEABLE")
      << "what is only announced can't be reached";
  EXPECT_STREQ(Path({"a", "b"}), "TECH_TREE_PATH_UNLOCKABLE");
  EXPECT_STREQ(Path({"b", "a"}), "TECH_TREE_PATH_UNLOCKABLE");
  EXPECT_STREQ(Path({"c"}), "TECH_TREE_PATH_LOCKED");
  // b is now unlocked, but the root a isn't owned yet, which keeps the path from being open.
  player.techTrees["T"].unlockedNodes = {"b"};
  EXPECT_STREQ(Path({"a", "b"}), "TECH_TREE_PATH_PURCHASEABLE");
  // Naming the key creates the entry, which counts as owning the bike.
  player.bikes["A"];
  EXPECT_STREQ(Path({"a", "b"}), "TECH_TREE_PATH_OPEN");
}

}  // namespace
}  // namespace game
