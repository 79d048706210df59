/*
 * Plays one rider against a running server and checks how achievements advance, are collected and
 * pay out. The expected values come from the loaded data tables, so most ids, levels and scores
 * follow the data. A test either does a deed through the API or sets progress with a text command
 * through Tell, then reads the track with State and picks one achievement with Of. Collected
 * levels add points to the track's score, and rewards are claimed by score, so the levels have to
 * be collected first.
 */
#include <gmock/gmock.h>

#include "game/data/find.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/shipped/localization_database.h"
#include "tests/server/deeds.h"

using game::AchievementItemData;
using game::AchievementTrack;

namespace {

class ServerAchievements : public ServerDeeds {
 protected:
  static const game::AchievementsDataResponse& Table() {
    return *game::DataContext::Current().tables->achievements;
  }
  // The achievements table only names its reward track by id; the items are looked up among the
  // custom tracks.
  static const std::vector<game::CustomRewardTrackItemData>& Rewards() {
    return game::FindById(game::DataContext::Current().tables->customRewardTracks->customTracks,
                          Table().rewardTrackId)
        ->rewardTrack;
  }
  AchievementTrack State() { return rider.Read<AchievementTrack>(rider.Get("/api/achievements")); }
  // Returns a copy, so the result stays valid when the state passed in is a temporary.
  static AchievementTrack::AchievementData Of(const AchievementTrack& state, const std::string& id) {
    return *game::FindById(state.progress, id);
  }
  // A refused collection is expected to carry the state too: value() throws when the answer has
  // none.
  AchievementTrack Collect(const std::string& id, int level) {
    const std::string url = "/api/achievements/claim?achievementId=" + id + "&level=" + std::to_string(level);
    return rider.Read<game::AchievementsResponse>(rider.Post(url)).achievementState.value();
  }
  // Hands back the raw answer, since callers check it for a 409 as well as for its contents.
  PlayerClient::Answer CollectReward(int score) {
    return rider.Post("/api/achievements/reward/claim?score=" + std::to_string(score));
  }
  void Grant(const char* gift) { rider.Post("/api/dev/shop/" + std::string(gift)); }

  // The order matters: reputation is raised to the score that unlocks the daily challenge and
  // claimed there, and then the challenge is fetched and entered. Tiers count from 1 in the
  // request but from 0 in the list, so tier=1 is challengeTiers[0].
  States WinAChallenge() {
    const int unlocked =
        game::DataContext::Current().tables->reputationTrack->FindItemOfType("UNLOCK_DAILY")->score;
    rider.Post("/api/dev/shop/reputation?change=" + std::to_string(unlocked));
    rider.Post("/api/reputationTrack/claim?playerReputation=" + std::to_string(unlocked));
    const auto today = rider.Read<game::ChallengeData>(rider.Post("/api/challenge/daily"));
    rider.Post("/api/challenge/enter?id=" + today.id + "&tier=1");
    const game::ChallengeTier& tier = today.challengeTiers[0];
    // The challenge's id travels inside the mode argument as a further query parameter.
    return Race("CHALLENGE&gameModeParam=" + today.id, game::LevelData::FindLevel(tier.trackId)->scene,
                tier.bikeId);
  }
  States Buy(const std::string& url) { return rider.Read<States>(rider.Post(url)); }
  States FinishABike() {
    for (int grants = 0; grants < 2; ++grants) Grant("currencies");
    return rider.Read<States>(rider.Post("/api/bikes/upgrades?bikeId=BIKE_TIER_1_KTM_125XC",
                                         engine::ToJson(game::BikeUpgradeProgress{5, 5, 5, 5, 0})));
  }
};

TEST_F(ServerAchievements, EachAdvancesByWhatItAsksFor) {
  const std::string bike = "BIKE_TIER_1_KTM_85SX";
  // Keyed by achievement id. An id without an entry gets an ordinary ladder race below, so a new
  // achievement that such a race doesn't advance needs its own deed here.
  const std::map<std::string, std::function<States()>> deeds = {
      {"LEVELS", [&] { return Race("PVP_LADDER", "TRACK_SWAMP_LOW_2"); }},
      {"CLOSE", [&] { return Race("PVP_LADDER", "TRACK_CITY_LOW_2", "", 300); }},
      {"STORY", [&] { return Duel(); }},
      {"CHALLENGES", [&] { return WinAChallenge(); }},
      {"PARTS", [&] { return Improve(game::UpgradeType::Engine); }},
      {"TUNED", [&] { return FinishABike(); }},
      {"BIKES",
       [&] {
         Grant("techpoints");
         Buy("/api/bikes/unlock?bikeId=" + bike);
         return Buy("/api/bikes/purchase?bikeId=" + bike);
       }},
      {"PAINT",
       [&] { return Buy("/api/bikes/skins/purchase?skinId=" + bike + "_GLACIER&purchaseMode=Currency"); }},
      {"MENTORS",
       [&] {
         rider.Post("/api/reputationTrack/claim?playerReputation=0");  // brings the first one
         Grant("mentors");
         return Teach();
       }},
  };
  for (const AchievementItemData& item : Table().achievements) {
    SCOPED_TRACE(item.id);
    Tell("set achievement progress " + item.id + " 0");
    const int before = Of(State(), item.id).score;  // bikes and parts can't be forgotten
    const auto deed = deeds.find(item.id);
    const States told = deed == deeds.end() ? Race("PVP_LADDER", "TRACK_FOREST_LOW_3") : deed->second();
    // Must be an ASSERT, because the next line dereferences the state. It ends the whole test, not
    // just this achievement.
    ASSERT_TRUE(told.achievementState) << "the answer tells nothing of it";
    EXPECT_GT(Of(*told.achievementState, item.id).score, before);
  }
}

// Same track as the CLOSE deed above, where 300 does count; 2500 is beyond the half second.
TEST_F(ServerAchievements, AWinIsCloseOnlyWithinHalfASecond) {
  Race("PVP_LADDER", "TRACK_CITY_LOW_2", "", 2500);
  EXPECT_EQ(Of(State(), "CLOSE").score, 0);
}

TEST_F(ServerAchievements, EachLevelAndEachRewardIsPaidOnce) {
  EXPECT_EQ(Collect("RACES", 0).score, 0) << "not reached";
  EXPECT_EQ(CollectReward(5).status, 409);
  Tell("complete achievement all");
  int points = 0;
  for (const AchievementItemData& item : Table().achievements) {
    SCOPED_TRACE(item.id);
    EXPECT_TRUE(item.levels.size() >= 3 && item.levels.size() <= 5);
    for (int level = 0; level < int(item.levels.size()); ++level) {
      points += item.levels[size_t(level)].reward->achievementPoints;
      // The total grows once but the level is collected twice: with 30 points before and a level
      // worth 10, both answers must say 40.
      for (int times = 0; times < 2; ++times) EXPECT_EQ(Collect(item.id, level).score, points);
    }
    EXPECT_EQ(Of(State(), item.id).level, int(item.levels.size()));
  }
  // Takes the last item as the dearest, so the reward track has to be listed by rising score.
  EXPECT_GE(points, Rewards().back().score) << "the last reward is out of reach";

  for (const game::CustomRewardTrackItemData& item : Rewards()) {
    SCOPED_TRACE(std::to_string(item.score) + " " + item.type);
    const game::PlayerData before = rider.Player();
    const auto answer = rider.Read<game::AchievementClaimResponse>(CollectReward(item.score));
    EXPECT_FALSE(answer.rewards.Empty());
    EXPECT_EQ(answer.achievementState->claimed.back(), item.score);
    const game::PlayerData after = rider.Player();
    // A currency's parameter is its amount as text: "500" must raise the balance by exactly 500.
    if (item.IsCurrency()) {
      EXPECT_EQ(after.GetCurrency(item.type), before.GetCurrency(item.type) + std::stoi(item.parameter));
    }
    // Find gives null when the parameter names no clothing, and the check is skipped. What the
    // player receives is the unlock group, not the single piece.
    if (const game::ClothingData* clothing = game::ClothingData::Find(item.parameter)) {
      EXPECT_THAT(after.unlocks, testing::Contains(clothing->unlockGroup));
    }
    EXPECT_EQ(CollectReward(item.score).status, 409);
  }
}

TEST_F(ServerAchievements, TheBotCountsToo) {
  Tell("add achievement progress RACES 12");
  Tell("add achievement progress RACES 3");
  EXPECT_EQ(Of(State(), "RACES").score, 15);
  Tell("set achievement points 30");
  Tell("add achievement points 5");
  EXPECT_EQ(State().score, 35);
  Tell("achievement reset");
  EXPECT_EQ(State().score, 0);
  EXPECT_EQ(Of(State(), "RACES").score, 0);
}

TEST_F(ServerAchievements, EachHasItsTexts) {
  game::LocalizationDatabase texts;
  texts.SetLanguange(game::SystemLanguage::English);
  // Without a minimum, an empty table would pass the loops below unnoticed.
  EXPECT_GE(Table().achievements.size(), 20u);
  for (const AchievementItemData& item : Table().achievements)
    for (const AchievementItemData::Level& level : item.levels)
      EXPECT_TRUE(texts.Contains(level.title) && texts.Contains(level.description)) << item.id;
}

}  // namespace
