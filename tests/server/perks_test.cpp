/*
 * Checks the perks of the paint jobs by rolling them as a race would. Painted makes a rider with
 * one skin and sets him as the current player; Gained adds up what the perks brought. The tables
 * must be read before a Painted is made.
 */
#include "server/races/perks.h"

#include <gtest/gtest.h>

#include "game/data/bikes/bike_skins.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "server/races/race_rewards.h"
#include "tests/server/career.h"

using namespace game;

namespace {

// A rider in his third paint job or so, with a booster for everything.
struct Painted : PlayerData {
  // Registers its own address, so it must stay where it is, and only one may live at a time: the
  // destructor clears the entry.
  explicit Painted(const BikeSkinData& skin) {
    bikes[skin.bikeId] = {.unlockedSkins = {skin.id}, .selectedSkin = skin.id};
    recentBike = skin.bikeId;
    mentors["MENTOR_KELUNE"] = {1, 0};
    boosters.oneShot["SOFT_CURRENCY"] = boosters.oneShot["TECH_POINTS"] = 1;
    fuel = {.capacity = 10, .epoch = 0, .timeOne = 100000};
    DataContext::Current().player = this;
  }
  ~Painted() { DataContext::Current().player = nullptr; }
};

// All that a winner gets out of a perk, in numbers that can be added up.
int Gained(const RaceRewardsPvp& rewards) {
  // The first placement is the winner's, and there has to be one.
  const RewardPlacement& first = rewards.placement.front();
  int gained = first.reputationGain.perkGain;
  for (const auto* gains : {&first.currencyGain, &first.techPointsGain})
    for (const ResourceGain& gain : *gains) gained += gain.baseValue.perkGain + gain.boosterValue.perkGain;
  for (const FlatPerkOutcome& present : rewards.flatPerks) gained += present.amount;
  return gained;
}

// Replaces the mentors with a single one, whose last level has room for 9 tokens, so that a perk
// of tokens has somebody to go to.
void ReadTablesWithAMentor() {
  ReadTables();
  DataContext::Current().tables->Parse(
      "mentors", R"({"mentors": [{"id": "MENTOR_KELUNE", "levels": [{}, {}, {"tokenLimit": 9}]}]})");
}

TEST(Perks, EveryPaintJobForSaleBringsWhatItPromises) {
  ReadTablesWithAMentor();
  const Tables& tables = *DataContext::Current().tables;
  std::set<std::string> kinds;
  for (const BikeSkinData& skin : *tables.bikeSkins) {
    ASSERT_EQ(skin.perks.size(), skin.price.empty() ? 0u : 1u) << skin.id;
    if (skin.perks.empty()) continue;
    const std::string& category = skin.Perks().front()->category;
    kinds.insert(category);
    Painted player(skin);
    // These two are booked by events and teams.
    if (category == "MULTIPLY_EVENT_TICKETS" || category == "MULTIPLY_TEAM_MISSIONS") {
      EXPECT_GT(server::WithPerk(10, server::RollPerk(&skin, category)).perkGain, 0) << category;
      continue;
    }
    // Perks come by chance, so one race proves nothing. It stops at the first gain and fails only
    // after 200 races without any.
    int gained = 0;
    for (int race = 0; race < 200 && gained == 0; ++race)
      gained = Gained(server::AnnounceRewards(player, tables.levels->front(), *BikeData::Find(skin.bikeId)));
    EXPECT_GT(gained, 0) << skin.id << ": " << category;
  }
  EXPECT_EQ(kinds.size(), tables.perks->size()) << "a perk that no paint job has";
}

TEST(Perks, NobodyGetsTokensThatHeCantUse) {
  ReadTables();
  for (const BikeSkinData& skin : *DataContext::Current().tables->bikeSkins) {
    const BikeData& bike = *BikeData::Find(skin.bikeId);
    Painted player(skin);
    // With far more tokens than he needs and a bike of rank 5, tokens of either kind would be
    // wasted.
    player.mentors["MENTOR_KELUNE"] = {1, 9999};
    player.bikeUpgrades[bike.id].bikeRank = 5;
    for (int race = 0; race < 100; ++race)
      for (const FlatPerkOutcome& present : server::RollFlatPerks(player, bike))
        EXPECT_TRUE(present.category != "MentorToken" && present.category != "BikeToken") << skin.id;
  }
}

}  // namespace
