#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "engine/ui/reach.h"
#include "engine/ui/tap_guard.h"
#include "game/data/tables.h"
#include "game/menus/map/map_race_info.h"
#include "game/menus/map/map_view.h"
#include "game/menus/map/story_controller.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

using testing::ElementsAre;

// The map of a player who has won the first of four missions; the third is a box.
class StoryOnTheMap : public Widgets {
 protected:
  StoryOnTheMap() {
    auto race = [](const std::string& id) {
      return R"({"id":")" + id + R"(","opponent":{"characterId":"OPPONENT_ROVIK"}})";
    };
    EXPECT_TRUE(DataContext::Current().tables->Parse(
        "pve_races", R"({"acts":[{"id":"nowhere","title":"STORY_ACT_DESERT","missions":[)" + race("a") + "," +
                         race("b") + R"(,{"id":"box","rewardOnly":true},)" + race("c") +
                         R"(]},{"id":"swamp","missions":[)" + race("d") + "]}]}"));
    record.story.currentMission = "b";
    record.story.lastCompletedMission = "a";
    Scenes::Load("MapScene", LoadMode::Additive);
    player.Step(3);
  }
  static MapRaceInfoStory& Panel() { return *Scenes::FindComponent<MapRaceInfoStory>(); }
  static std::vector<RaceInfoRewardBadge*> Missions() {
    return Panel().rewardRoot->FindAllInChildren<RaceInfoRewardBadge>();
  }
};

TEST_F(StoryOnTheMap, EachMissionTellsHowFarThePlayerIsWithIt) {
  player.Press("Story/Plate");
  std::vector<std::string> numbers;
  std::vector<RaceInfoRewardBadge::State> states;
  for (RaceInfoRewardBadge* mission : Missions()) {
    numbers.push_back(mission->missionNumber->text);
    states.push_back(mission->BadgeState());
  }
  using enum RaceInfoRewardBadge::State;
  EXPECT_THAT(numbers, ElementsAre("#1", "#2", "", "#3"));
  EXPECT_THAT(states, ElementsAre(Completed, Current, Locked, Locked));
  EXPECT_TRUE(player.TextOf("StoryPanel/Panel/Head/Place").ends_with(" - Race 2"));
}

TEST_F(StoryOnTheMap, OnlyThePresentMissionCanBeRaced) {
  player.Press("Story/Plate");
  Wait(0.5f);
  auto selected = [&] { return Missions()[1]->Selected(); };
  EXPECT_TRUE(selected() && Panel().raceButton->interactable);
  Missions()[0]->OnClick();
  EXPECT_FALSE(selected() || Panel().raceButton->interactable);
  Missions()[1]->OnClick();
  EXPECT_TRUE(selected() && Panel().raceButton->interactable);
}

TEST_F(StoryOnTheMap, ABadgeStandsAtItsActOrElseAtTheStorylinesPlace) {
  EXPECT_TRUE(player.Exists("STORYLINE/Story"));
  record.story.currentMission = "d";
  StoryController::CreateStory();
  player.Step(2);
  EXPECT_TRUE(player.Exists("SWAMP/Story"));
  EXPECT_FALSE(player.Exists("STORYLINE/Story"));
  EXPECT_EQ(player.Get("SWAMP/Story/Dots").Children().size(), 2u) << "one for each act";
}

TEST_F(StoryOnTheMap, OpensWhereTheWholeBadgeOfThePresentActIsSeen) {
  struct Case {
    std::string act;
    bool won = false;
  } cases[] = {{"SUMMIT", true}, {"DESERT"}, {"FOREST"}, {"SWAMP"}, {"OUTSKIRTS"}, {"SUMMIT"}};
  for (const auto& [act, won] : cases) {
    SCOPED_TRACE(act);
    record.story = {.currentMission = "x", .lastCompletedMission = won ? "x" : ""};
    DataContext::Current().tables->Parse("pve_races",
                                         R"({"acts":[{"id":")" + act + R"(","missions":[{"id":"x"}]}]})");
    Scenes::FindComponent<StoryController>()->CreateBadges();
    player.Step(3);
    const Rect badge = player.Get<UiRect>(act + "/Story/Layout").OnScreen(),
               title = player.Get<UiRect>("Interface/Safe/Title").OnScreen();
    EXPECT_GE(badge.x, 0);
    EXPECT_LE(badge.x + badge.width, Screen::Width());
    EXPECT_LE(badge.y + badge.height, title.y);
  }
}

// Its second half lands on what has just come up.
TEST_F(StoryOnTheMap, ADoubleTapOpensAPanelAndTouchesNothingInIt) {
  player.Press("Story/Plate");
  EXPECT_FALSE(TapGuard::Keeps(&player.Get("TUTORIAL_SCRUB/Lesson/Plate"))) << "the next sign can be tapped";
  auto tapTheFirstMission = [&] { player.Tap(*Reach::PlaceOf(Missions()[0]->object())); };
  tapTheFirstMission();
  EXPECT_TRUE(Missions()[1]->Selected());
  Wait(0.3f);
  tapTheFirstMission();
  EXPECT_FALSE(Missions()[1]->Selected());
}

TEST_F(StoryOnTheMap, ALargeSwipeClosesThePanelAndLeavesTheBadge) {
  player.Press("Story/Plate");
  Wait(1);
  EXPECT_TRUE(Panel().Visible());
  Finger(TouchPhase::Began, {20, 700});
  Finger(TouchPhase::Moved, {20, 760}, 2);
  EXPECT_FALSE(Panel().Visible());
  EXPECT_TRUE(player.Get<MapBadgeBase>("Story").button->interactable);
}

TEST_F(StoryOnTheMap, APanelGivesTheMapBackAsThePlayerHadIt) {
  const auto& plane = *Scenes::FindComponent<DragPlane>();
  Pull({300, 700}, {0, -60}, 20);
  Finger(TouchPhase::Ended, {300, 640});
  Wait(1);
  const Vec2 before = plane.Place();
  player.Press("Story/Plate");
  Wait(1);
  EXPECT_GT(Distance(plane.Place(), before), 3) << "the badge makes room for the panel";
  player.Press("StoryPanel/Panel/Close");
  Wait(1);
  EXPECT_LT(Distance(plane.Place(), before), 0.1f);

  player.Press("Story/Plate");
  Wait(1);
  Pull({20, 700}, {0, 60}, 6);
  Finger(TouchPhase::Ended, {20, 760});
  EXPECT_FALSE(Panel().Visible());
  Wait(1);
  EXPECT_GT(Distance(plane.Place(), before), 3) << "he has dragged it himself";
}

TEST_F(StoryOnTheMap, AFingerThatDragsTheMapByABadgeDoesNotTapIt) {
  player.Drag("Story/Plate", {0, 60}, 20);
  Wait(0.5f);
  EXPECT_FALSE(Panel().Visible());
  player.Press("Story/Plate");
  EXPECT_TRUE(Panel().Visible());
}

TEST_F(StoryOnTheMap, WhoHasWonEverythingFindsNothingToTouch) {
  record.story.currentMission = record.story.lastCompletedMission = "d";
  StoryController::CreateStory();
  player.Step(2);
  auto& badge = player.Get<MapBadgeBase>("SWAMP/Story");
  EXPECT_FALSE(badge.button->interactable);
  EXPECT_EQ(player.TextOf("SWAMP/Story/Layout/Words/State"), "All races won");
}

}  // namespace
}  // namespace game
