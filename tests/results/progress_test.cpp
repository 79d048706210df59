/*
 * Follows the cards that show progress in achievements and season missions after a race. The tests
 * hand the controller new results, let time pass and look at the cards, the stored season track
 * and the flag that calls the player to collect. The controller compares a new track with the one
 * in DataContext and then stores it there, so the order of updates within a test matters. One test
 * measures instead whether the tasks fit on a card in the supported languages.
 */
#include "engine/core/json.h"
#include "engine/core/resources.h"
#include "engine/ui/font.h"
#include "game/data/goals/achievements.h"
#include "game/data/goals/season.h"
#include "game/data/language.h"
#include "game/menus/results/progress_item_controller.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

// DataContext gets pointers to the members season and track. What the controller stores can
// therefore be read from track, and a test prepares the known state by changing it.
struct ProgressCards : Widgets {
  ProgressCards() {
    AchievementItemData jumper{.id = "JUMPER"};
    jumper.levels = {{.target = 12, .title = "RESULTS_PLACE_1", .description = "RESULTS_FINISHED"},
                     {.target = 40}};
    DataContext::Current().tables->achievements->achievements = {jumper};
    DataContext::Current().season = &season;
    DataContext::Current().seasonTrack = &track;
  }
  ProgressItemController& controller =
      *Object::Instantiate("results/progress").FindInChildren<ProgressItemController>();
  // Ends at the largest possible time, so the season can't run out during a test.
  const SeasonData season{.endsAt = std::numeric_limits<int64_t>::max()};
  SeasonTrack track{.missionGenerationTime = 5};
  size_t Cards() { return TestDriver::Get("Progress/Cards").Children().size(); }
};

TEST_F(ProgressCards, SlideInFillAndLeave) {
  player.Step();
  controller.UpdateAchievementTracking({.progress = {{"JUMPER", 0, 12, 12, false, 40}}});
  EXPECT_EQ(Cards(), 1u);
  Wait(0.6f);
  // After 0.6 s the card is still on its way in from the right. By 1.4 s it has arrived, the count
  // is full and the check appears.
  EXPECT_GT(PlaceOf("Progress/Cards/Achievement/Content").x, 0);
  EXPECT_FALSE(player.Exists("Cards/Achievement/Check"));
  Wait(0.8f);
  EXPECT_TRUE(player.Exists("Cards/Achievement/Check"));
  EXPECT_EQ(player.TextOf("Cards/Achievement/Points"), "12/12");
  player.Press("Cards/Achievement/Content");  // away with it
  Wait(0.3f);
  EXPECT_EQ(Cards(), 0u);
}

TEST_F(ProgressCards, StayUntilTheScreenIsSeenAgain) {
  player.Step();
  controller.UpdateAchievementTracking({.progress = {{"JUMPER", 0, 12, 12, false, 40}}});
  FullScreenFader::FadeIn(0.1f);
  // Far longer than a card stays on a visible screen. While the fader covers everything its time
  // must not run, or the player would miss it.
  Wait(10);
  EXPECT_EQ(Cards(), 1u);
  FullScreenFader::FadeOut(0.1f);
  Wait(2);
  EXPECT_EQ(player.TextOf("Cards/Achievement/Points"), "12/12");
  // Together with the 2 s above that makes 7 s since the screen began to clear, enough for the
  // card to fill and leave.
  Wait(5);
  EXPECT_EQ(Cards(), 0u);
}

// Takes just the lists and fields from the season's file that are needed to write out the tasks.
struct Missions {
  struct Kind {
    FIELDS(Kind, id, target)
    std::string id;
    int target = 0;
  };
  FIELDS(Missions, repeated, daily)
  std::vector<Kind> repeated, daily;
};

// The cards of missions and achievements are small, and words are long in most languages.
TEST_F(ProgressCards, HaveRoomForEveryTaskInEveryLanguage) {
  Missions missions;
  ASSERT_TRUE(FromJson(Resources::ReadText("server/season.json").value(), missions));
  Tables& tables = *DataContext::Current().tables;
  // Replaces the one achievement of the fixture with the real ones.
  ASSERT_TRUE(tables.Parse("achievements", Resources::ReadText("tables/achievements.json").value()));

  Object::Instantiate("results/progress-card", &screen);
  Text& words = TestDriver::Get<Text>("Card/Content/Description");
  // Fits judges the text for the language and font set at that moment, so both are switched before
  // the tasks are tried.
  auto expectRoom = [&words](const std::string& task) {
    words.text = task;
    EXPECT_TRUE(words.Fits()) << task;
  };
  for (const char* language : kLanguages) {
    texts.SetLanguange(Language::Deserialize(language));
    Fonts::SetLanguage(language);
    for (const auto* kinds : {&missions.repeated, &missions.daily})
      for (const Missions::Kind& mission : *kinds)
        expectRoom(LocalizationHelper::Format("SEASON_MISSION_" + mission.id + "_TEXT",
                                              {std::to_string(mission.target)}));
    for (const AchievementItemData& achievement : tables.achievements->achievements)
      for (size_t level = 0; level < achievement.levels.size(); ++level)
        expectRoom(achievement.GetLocalizedDescription(int(level)));
  }
}

TEST_F(ProgressCards, NobodyIsCalledToMissionsThatHeLooksAt) {
  // Both missions are complete and neither is claimed, so there is something to collect from the
  // start.
  track.missions = {{.id = "JUMP", .score = 4, .target = 4}, {.id = "WIN", .score = 2, .target = 2}};
  Object::Make("Manager").Add<PageManager>();
  Page& page = Object::Make("Season").Add<Page>();
  page.pageid = "SEASON";
  player.Step();
  page.Show();
  SeasonTrack next = track;
  // Claiming JUMP leaves WIN to be collected. With the season's page open the flag must stay down,
  // since the player is already there. Once the page is closed, the same update raises it.
  next.missions[0].claimed = true;  // and the other still waits
  controller.UpdateSeasonTracking(next);
  EXPECT_FALSE(Flags::IsFlagEnabled(Flags::PersonalSeasonCanCollectMissions));
  PageManager::CloseOverlay();
  player.Step();
  controller.UpdateSeasonTracking(next);
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::PersonalSeasonCanCollectMissions));
}

TEST_F(ProgressCards, TellOnlyOfWhatHasAdvanced) {
  track.missions = {{.id = "JUMP", .score = 1, .target = 4}, {.id = "WIN", .score = 0, .target = 2}};
  SeasonTrack next = track;
  player.Step();
  // The same scores again are no progress, although JUMP has already begun.
  controller.UpdateSeasonTracking(next);
  EXPECT_EQ(Cards(), 0u);
  // WIN goes from 0 to its target of 2: one card, and a reason to collect. The new score is also
  // stored in track.
  next.missions[1].score = 2;
  controller.UpdateSeasonTracking(next);
  EXPECT_EQ(Cards(), 1u);
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::PersonalSeasonCanCollectMissions));
  EXPECT_EQ(track.missions[1].score, 2);

  // The generation time is unchanged but a mission is missing, so the answer is ignored and track
  // keeps its two.
  next.missions.pop_back();  // no answer to what was known
  controller.UpdateSeasonTracking(next);
  EXPECT_EQ(track.missions.size(), 2u);

  next = track;
  // With a new generation time other missions are accepted. DRIFT and SCRUB have a score and get
  // cards, LAND is at 0 and gets none. With the card still there from before that makes three.
  next.missionGenerationTime = 6;
  next.missions = {{.id = "DRIFT", .score = 1, .target = 4},
                   {.id = "LAND", .target = 2},
                   {.id = "SCRUB", .score = 3, .target = 3}};
  controller.UpdateSeasonTracking(next);
  EXPECT_EQ(Cards(), 3u) << "two of the new ones have begun";
  EXPECT_EQ(track.missions.size(), 3u);
  Wait(7);
  EXPECT_EQ(Cards(), 0u);
}

}  // namespace
}  // namespace game
