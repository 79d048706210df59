/*
 * Checks what the season button shows when a season begins or its missions run out, above all
 * while the button is inactive. The fixture makes the button before there is a season; Begin puts
 * season and track into the shared data context, and the tests move the clock by hand and step the
 * player so that the button can notice.
 */
#include "game/events/season/season_button.h"
#include "engine/core/json.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

// The main page's way to a season whose missions end in a minute.
class SeasonOnTheMainPage : public Widgets {
 protected:
  SeasonOnTheMainPage() {
    EXPECT_TRUE(FromJson(R"({"seasonRewardTrack":{"rewardTrack":[{"score":100}]}})", season));
    season.seasonRewardTrack.PrepareData();
    track.missions = {{.id = "RACES", .target = 5}};
    track.missionsDeadline = now + 60;
  }
  ~SeasonOnTheMainPage() override {
    // The context points into this fixture, so the pointers must go before its members do.
    DataContext::Current().season = nullptr;
    DataContext::Current().seasonTrack = nullptr;
  }
  void Begin() {
    DataContext::Current().season = &season;
    DataContext::Current().seasonTrack = &track;
  }
  void VisitAnotherTab(int seconds) {
    button.object().SetActive(false);
    // The clock moves while the button is inactive, so it can learn of the change only after its
    // return.
    now += seconds;
    player.Step(2);
    button.object().SetActive(true);
    player.Step(2);
  }

  SeasonData season;
  SeasonTrack track;
  SeasonButton& button = Make<SeasonButton>("season/button");
};

TEST_F(SeasonOnTheMainPage, ShowsTheSeasonThatComesAfterAVisitToAnotherTab) {
  VisitAnotherTab(1);
  EXPECT_FALSE(button.canvasGroup->interactable);
  Begin();
  player.Step(2);
  EXPECT_TRUE(button.canvasGroup->interactable);
  EXPECT_TRUE(player.Exists("Season/Regular"));
}

TEST_F(SeasonOnTheMainPage, TellsOfNewMissionsAlsoAfterAVisitToAnotherTab) {
  Begin();
  player.Step(2);
  VisitAnotherTab(1);
  EXPECT_TRUE(player.Exists("Season/Regular"));
  // With the second of the visit this makes 61, past the deadline at 60, while the button is
  // showing.
  now += 60;
  player.Step(2);
  EXPECT_TRUE(player.Exists("Season/NewMissions"));
}

TEST_F(SeasonOnTheMainPage, TellsOfMissionsThatCameWhileHeWasOnAnotherTab) {
  Begin();
  player.Step(2);
  VisitAnotherTab(61);
  EXPECT_TRUE(player.Exists("Season/NewMissions"));
}

}  // namespace
}  // namespace game
