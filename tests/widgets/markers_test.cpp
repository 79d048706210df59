/*
 * Checks the flags that call the player's attention to something new, and the widget that shows
 * the next reputation reward. Each test loads small tables, changes the record or a service, and
 * asks for the flag through Raised, which evaluates the markers first. Where a test reads the flag
 * directly, the marker has to come up without being asked. Some flags fall as soon as their reason
 * is gone, while news stay raised.
 */
#include "game/data/goals/challenge_data.h"
#include "game/data/tables.h"
#include "game/foundation/calls/widget_calls.h"
#include "game/services/challenge_service.h"
#include "game/services/teams_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/widgets/markers/simple_ui_states_resolver.h"
#include "game/widgets/players/player_reputation_observer.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

using States = SimpleUIStatesResolver;

class Markers : public Widgets {
 protected:
  Markers() {
    // The steps are 100, 200 with two rewards, and 400. The tests of the reputation track and its
    // widget count with them.
    Load("reputation_track_rewards_1_1_0",
         R"([{"score":100,"type":"SOFT_CURRENCY"},{"score":200,"type":"RANK"},
      {"score":200,"type":"HARD_CURRENCY"},{"score":400,"type":"UNLOCK_TRICK"}])");
    screen.Add<AttentionMarkersHelper>();
  }
  // ASSERT_TRUE needs a function that returns void, so the constructor can't use it directly. When
  // it fails, it leaves Load and not the test.
  static void Load(const char* type, const char* json) {
    ASSERT_TRUE(DataContext::Current().tables->Parse(type, json));
  }
  static bool Raised(Flags::Flag flag) {
    Upstairs<WidgetCalls>().EvaluateMarkers();
    return Flags::IsFlagEnabled(flag);
  }
};

TEST_F(Markers, ARewardOrARankUpCallsToTheReputationTrack) {
  record.reputationTrack.unclaimed = {100};
  record.reputationTrack.playerReputation = 99;
  EXPECT_FALSE(Raised(Flags::NewRepTrackItem));
  record.reputationTrack.playerReputation = 100;
  EXPECT_TRUE(Raised(Flags::NewRepTrackItem));
  record.reputationTrack.unclaimed = {};
  EXPECT_FALSE(Raised(Flags::NewRepTrackItem));
  record.alerts = {{1, "", "RankUp"}};
  // The alert has to raise the flag through this notice alone, so the flag is read without Raised.
  AnalyticsService::OnVariablesChanged();
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::NewRepTrackItem));
}

TEST_F(Markers, AnAffordableBikeCallsUntilItsTreeWasSeen) {
  // Beside the root a, b costs 5 and d is still to come. c costs just 1 but hangs behind b, so 4
  // points buy nothing and 5 buy b.
  Load("tech_tree", R"({"techTrees":[{"id":"T","rootNodes":["a"],"nodeData":[{"id":"a"},
    {"id":"b","unlockPrice":5,"connectedNodes":["a"]},{"id":"c","unlockPrice":1,"connectedNodes":["b"]},
    {"id":"d","comingSoon":true,"connectedNodes":["a"]}]}]})");
  record.techTrees["T"].techPoints = 4;
  EXPECT_FALSE(Raised(Flags::NewBikesAvailable)) << "one is out of reach, and one isn't there yet";
  record.techTrees["T"].techPoints = 5;
  EXPECT_TRUE(Raised(Flags::NewBikesAvailable));
  EXPECT_TRUE(States::CanUnlockBikeForTechTree("T") && !States::CanUnlockBikeForTechTree("other"));
  // The visit lowers the marker although the points are unspent and b could still be bought.
  States::OnVisitTechTree("T");
  EXPECT_FALSE(Raised(Flags::NewBikesAvailable));
}

TEST_F(Markers, MentorsAndAchievementsCallWhenThereIsEnough) {
  Load("mentors", R"({"mentors":[{"id":"K","levels":[{},{"tokenLimit":4}]}]})");
  Load("achievements", R"({"rewardTrackId":"P"})");
  Load("custom_reward_tracks", R"({"customTracks":[{"id":"P","rewardTrack":[{"score":10},{"score":20}]}]})");
  // The step at 10 is claimed and the next is at 20, so a score of 19 has nothing to collect. The
  // context gets the address, so later changes to this object are seen.
  AchievementTrack achievements{.claimed = {10}, .score = 19};
  DataContext::Current().achievements = &achievements;
  record.mentors["K"] = {.level = 1, .tokens = 3};
  EXPECT_FALSE(Raised(Flags::MentorLevelUpAvailable) || States::HasUnclaimedAchievementRewards());
  record.mentors["K"].tokens = 4;
  achievements.score = 20;
  EXPECT_TRUE(Raised(Flags::MentorLevelUpAvailable) && States::HasUnclaimedAchievementRewards());
}

TEST_F(Markers, NewsStayUntilTheirScreenLowersThem) {
  TeamsService::FullTeamsQueried = true;
  EXPECT_FALSE(Raised(Flags::NewMapItem) || Raised(Flags::UnclaimedTeamBadges));
  record.alerts = {{1, "", "NewStory"}};
  record.earnedBadges = {{.badgeId = "A"}};
  EXPECT_TRUE(Raised(Flags::NewMapItem));
  // The reasons are taken away, and evaluating again must not lower the flags.
  record.alerts = {};
  record.earnedBadges = {};
  EXPECT_TRUE(Raised(Flags::NewMapItem) && Raised(Flags::NewStoryContent) &&
              Raised(Flags::UnclaimedTeamBadges));
  EXPECT_FALSE(Raised(Flags::NewStorylineContent));
}

TEST_F(Markers, TheDailyChallengeCallsOnlyWhileItLasts) {
  ChallengeData today{.id = "today", .endsAt = now + 10};
  ChallengeService::Take(today, true);
  Flags::SetFlags({"DailyChallenges", "EnterDailyChallenges"});
  // An alert counts for the challenge whose id it carries, so yesterday's raises nothing today.
  record.alerts = {{1, "yesterday", "DailyChallenge"}};
  EXPECT_FALSE(Raised(Flags::DailyChallengeMarker));
  record.alerts.push_back({2, "today", "DailyChallenge"});
  EXPECT_TRUE(Raised(Flags::DailyChallengeMarker));
  record.alerts = {};
  ChallengeService::UpdateChallengeProgress("today", {.currentMission = 1, .selectedTier = 1});
  EXPECT_TRUE(Raised(Flags::DailyChallengeMarker)) << "a reward waits";
  // Now equals endsAt, and at that very second the challenge is already over, even with a reward
  // waiting.
  now += 10;
  EXPECT_FALSE(Raised(Flags::DailyChallengeMarker));
}

TEST_F(Markers, TeamMissionsWaitForTheTeamsData) {
  // The mission is found by tier 2, board 1 and mission 1, which must match the progress below.
  // Its current 10 reaches the target of 10, so the reward m can be claimed.
  Load(
      "team_coop",
      R"({"tiers":[{"tier":2,"boards":[{"board":1,"missions":[{"mission":1,"target":10,"reward":"m"}]}]}]})");
  TeamsTrack teams;
  ASSERT_TRUE(FromJson(
      R"({"team":{},"progress":{"board":{"tier":2,"board":1},"missions":[{"mission":1,"current":10}]}})",
      teams));
  DataContext::Current().teams = &teams;
  TeamsService::FullTeamsQueried = false;
  EXPECT_FALSE(Raised(Flags::TeamMissionsClaimable));
  TeamsService::FullTeamsQueried = true;
  // A frame is enough to raise the flag once the data is there; nobody asks for an evaluation.
  player.Step();
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::TeamMissionsClaimable));
  teams.claimed = {"m"};
  EXPECT_FALSE(Raised(Flags::TeamMissionsClaimable));
  teams.claimed = {};
  // The mission is unclaimed again, but without a team there is nothing to claim.
  teams.team.reset();
  EXPECT_FALSE(Raised(Flags::TeamMissionsClaimable));
}

TEST_F(Markers, TheReputationWidgetShowsWhatComesNext) {
  auto& widget = screen.Add<PlayerReputationObserver>();
  widget.slider = Make<Slider>("ui/progress");
  widget.nextRewardLabel = Object::Make("Next", &screen).Add<Text>();
  widget.activeElements = {Object::Make("Waiting")};
  widget.cashImage = Object::Make("cash", &screen).Add<Image>();
  widget.goldImage = Object::Make("gold", &screen).Add<Image>();
  widget.rewardImage = Object::Make("other", &screen).Add<Image>();
  // Puts all that the widget shows into one string: the label, a star while the active elements
  // are seen, the names of the enabled images, and the slider in percent.
  auto seen = [&](int reputation, std::vector<int> unclaimed) {
    record.reputationTrack.playerReputation = record.reputationTrack.maxReputation = reputation;
    record.reputationTrack.unclaimed = unclaimed;
    UIObservables::Refresh();
    player.Step(2);
    if (!TestDriver::Exists("Next")) return std::string("nothing");
    std::string words = widget.nextRewardLabel->text + (TestDriver::Exists("Waiting") ? " * " : " ");
    for (const Ref<Image>& image : {widget.cashImage, widget.goldImage, widget.rewardImage})
      if (image->enabled()) words += image->object().name;
    return words + " " + std::to_string(RoundToInt(widget.slider->value * 100));
  };
  EXPECT_EQ(seen(25, {}), "Next reward cash 25");
  // An unclaimed reward comes before the next one and fills the bar. Once it is claimed, 150 lies
  // halfway between 100 and 200.
  EXPECT_EQ(seen(150, {100}), "Collect! * cash 100");
  EXPECT_EQ(seen(150, {}), "Next reward gold 50");
  record.alerts = {{1, "", "RankUp"}};
  // The bar runs from 200 to 400, so 250 is a quarter of the way. A waiting rank up changes the
  // words but doesn't fill the bar.
  EXPECT_EQ(seen(250, {}), "Collect! * other 25");
  // Past the last step at 400 the label goes away, though the test leaves the rank up alert in the
  // record.
  EXPECT_EQ(seen(500, {}), "nothing");
}

}  // namespace
}  // namespace game
