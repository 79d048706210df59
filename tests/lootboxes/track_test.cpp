/*
 * Opens the reputation track on the game's own reward tables and checks where it stands, what its
 * rows show and when it may be left. Open writes the score and the unclaimed rewards into the
 * record, then shows the page and steps a few frames so that places on the screen can be measured.
 * The fixture marks the tutorial as done, and the one test about the tutorial sets its step back.
 */
#include "game/backend/game_answers.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/garage/tracks/rep_track_page.h"
#include "tests/pages/pages.h"

namespace game {
namespace {

// The reputation track with the game's own rewards.
class Track : public Pages {
 protected:
  void SetUp() override {
    Pages::SetUp();
    DataContext::Current().player = &record;
    record.ftueProgress.ftueStepCompleted = FTUEProgress::Done;
    for (const char* table : {"reputation_track_rewards_1_1_0", "clothing_1_1_0"})
      DataContext::Current().tables->Parse(table,
                                           *Resources::ReadText("tables/" + std::string(table) + ".json"));
    Object::Instantiate("pages/reptrack");
    player.Step();
  }
  void TearDown() override { DataContext::Current() = {}; }

  RepTrackPage& Open(int reputation, std::vector<int> unclaimed = {}) {
    // Written before Show, because the page chooses its place when it opens.
    record.reputationTrack.playerReputation = reputation;
    record.reputationTrack.unclaimed = std::move(unclaimed);
    auto& page = *PagesStack::Find<RepTrackPage>("REPTRACK");
    page.Show();
    player.Step(3);
    return page;
  }
  static Rect PlaceOf(const std::string& path) { return UiRect::Of(TestDriver::Get(path)).OnScreen(); }
  template <class Badge>
  static bool Shows(const Ref<Badge>& badge) {
    return badge->object().IsActive();
  }

  GameAnswers answers;
  PlayerData record;
};

TEST_F(Track, OpensWhereSomethingWaits) {
  // The score lies far above both rewards, so the page has to prefer what is unclaimed, and of two
  // the lower one.
  Open(5000, {3000, 4000});
  EXPECT_NEAR(PlaceOf("Reward3000").Center().y, PlaceOf("RepTrack/Scroll").Center().y, 2);
  EXPECT_TRUE(TestDriver::Exists("Reward3000/Collect/Collect"));
}

// 3150 lies half way between 3000 and 3300.
TEST_F(Track, ElseItOpensAtThePlayersScoreAndTheBarReachesIt) {
  Open(3150);
  float middle = (PlaceOf("Reward3000").Center().y + PlaceOf("Reward3300").Center().y) / 2;
  EXPECT_NEAR(PlaceOf("Bar/Marker").Center().y, middle, 2);
  EXPECT_NEAR(middle, PlaceOf("RepTrack/Scroll").Center().y, 2);
  player.Drag("RepTrack/Scroll", {0, -200}, 30);
  player.Step(60);
  // Measured again, since the drag has moved the rows and the marker has to move by just as much.
  middle = (PlaceOf("Reward3000").Center().y + PlaceOf("Reward3300").Center().y) / 2;
  EXPECT_NEAR(PlaceOf("Bar/Marker").Center().y, middle, 2) << "it goes along";
}

TEST_F(Track, RowsThatComeRoundShowTheirNewRewardsAlone) {
  RepTrackPage& page = Open(0);
  page.Scroller()->CenterToTopScore();
  // Starts at the top score and pulls towards the bottom. After each pull the rows present are
  // compared with the table, so a badge left over from a row's earlier reward is noticed.
  for (int pulls = 0; pulls < 60; ++pulls) {
    player.Step(10);
    for (auto* row : page.object().FindAllInChildren<ReputationTrackUiItem>()) {
      const RewardTrackItemBase* item = RewardTrackItemBase::FindItem(
          DataContext::Current().tables->reputationTrack->rewardTrackItems, row->Score());
      ASSERT_NE(item, nullptr);
      // A reward inside another decides about the badges, except for the rank: a RANK item that
      // holds money has to show both the rank and the cash.
      const RewardTrackItemBase& reward = item->subItem ? *item->subItem : *item;
      EXPECT_EQ(Shows(row->newRankBadge), item->type == "RANK") << row->Score();
      EXPECT_EQ(Shows(row->cashBadge), reward.IsCurrency()) << row->Score();
      EXPECT_EQ(Shows(row->lootboxBadge), reward.type.starts_with("LOOTBOX")) << row->Score();
      EXPECT_EQ(Shows(row->trailBadge), reward.type == "TRAIL_EFFECT") << row->Score();
      EXPECT_EQ(Shows(row->unlockBadge) || Shows(row->ultimateBadge), reward.type.starts_with("UNLOCK"))
          << row->Score();
    }
    player.Drag("RepTrack/Scroll", {0, 400}, 12);
  }
  // Proves that the pulls were enough to reach the lowest reward; otherwise part of the track
  // would have gone unchecked.
  EXPECT_TRUE(TestDriver::Exists("Reward0"));
}

// Writes down what the page tells the tutorial. One string keeps the order too, so a missing,
// repeated or early call changes it.
struct Lesson : TutorialCalls {
  bool IsScrubsAndTricksInFtueEnabled() override { return true; }
  void LaunchRepTrackHelmetIntro() override { told += "helmet "; }
  void LaunchRepTrackFinal() override { told += "final "; }
  std::string told;
};

TEST_F(Track, TheTutorialKeepsThePlayerHereUntilHeHasCollected) {
  Connected<TutorialCalls, Lesson> lesson;
  record.ftueProgress.ftueStepCompleted = FTUEProgress::RepTrackIntro;
  Open(60, {0});
  EXPECT_FALSE(TestDriver::Exists("RepTrack/Back"));
  // Without a button on the page the device's own way back must not lead out either.
  player.Back();
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("REPTRACK"));
  // The test moves the tutorial on by hand and collects nothing. From this step on, going back
  // closes the page.
  record.ftueProgress.ftueStepCompleted = FTUEProgress::RepTrackIntroFinal;
  player.Back();
  EXPECT_FALSE(PageManager::IsTopmostPageOfId("REPTRACK"));
  EXPECT_EQ(lesson.told, "helmet final ");
}

}  // namespace
}  // namespace game
