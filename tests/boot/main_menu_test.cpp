// What the main menu does of its own accord, and the ways out of it.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/ui/test_driver.h"
#include "engine/ui/ui.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/teams/teams.h"
#include "game/menus/main/event_phase_claims.h"
#include "game/menus/main/main_menu_manager.h"
#include "game/menus/main/new_offer_widget.h"
#include "game/menus/main/rank_up_view.h"
#include "game/menus/main/world_buttons.h"
#include "game/services/event_service.h"
#include "game/services/purchases_service.h"
#include "game/tabs/menu_camera_controller.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/calls/team_calls.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/pages_stack.h"
#include "tests/boot/whole_game.h"

namespace game {
namespace {

using namespace engine;

// Each test starts with the menu standing and ends with a check that no errors were logged. If the
// menu doesn't come up, the failed assertion in SetUp keeps the test body from running.
class MainMenu : public testing::Test, public WholeGame {
 protected:
  void SetUp() override { ASSERT_TRUE(RunUntil(MenuStands)); }
  void TearDown() override { EXPECT_EQ(Errors(), 0); }
  static PlayerData& Record() { return *PlayerDataService::PlayerData(); }

  TestDriver player{engine};
};

TEST_F(MainMenu, ANewcomersFirstTwoRacesAreEasy) {
  // Presses the race button without leaving the menu, then reads the difficulty of the level that
  // was picked.
  auto easy = [] {
    MainMenuManager::Instance()->OnClick_RaceButton();
    return RaceEvent::Current()->Level->LevelDifficulty() == LevelData::Difficulty::Easy;
  };
  int easyRaces[3] = {};
  constexpr int kTries = 15;
  for (int races = 0; races < 3; ++races) {
    Record().statistics.gameplay.racesFinished = races;
    for (int i = 0; i < kTries; ++i) easyRaces[races] += easy();
  }
  EXPECT_EQ(easyRaces[0], kTries);
  EXPECT_EQ(easyRaces[1], kTries);
  // The third race may be easy too, just not in all 15 tries. If half of the picks were easy, 15
  // in a row would come about once in 32768 runs.
  EXPECT_LT(easyRaces[2], kTries);
}

TEST_F(MainMenu, ANewcomersSecondRaceIsTheOneThatTheResultsAnnounce) {
  auto race = [](int finished) {
    Record().statistics.gameplay.racesFinished = finished;
    MainMenuManager::Instance()->OnClick_RaceButton();
    return RaceEvent::Current()->Level;
  };
  for (int i = 0; i < 15; ++i) {
    const LevelData* first = race(0);
    // Has to be read between the two races: it is the announcement made after the first pick, and
    // the second must keep to it. Repeating this 15 times rules out a lucky match.
    const LevelData* announced = LevelData::NextLevel();
    EXPECT_NE(announced, first);
    EXPECT_EQ(race(1), announced);
  }
}

TEST_F(MainMenu, TheViewIsAlmostThereWhenTheMenuIsSeen) {
  const Object& eye = MenuCameraController::Instance()->SceneCamera()->object();
  // Copies, since the camera moves on during the steps. A dot product above 0.99 allows a turn of
  // about 8 degrees.
  const Vec3 forward = eye.Forward(), place = eye.Position();
  player.Step(60);
  EXPECT_GT(Dot(forward, eye.Forward()), 0.99f);
  EXPECT_LT(Distance(place, eye.Position()), 1.5f);
}

TEST_F(MainMenu, TheRiderPutsTheHelmetOn) {
  auto bareheaded = [] { return TestDriver::Exists("Head/Bare") && !TestDriver::Exists("Head/Worn"); };
  ASSERT_TRUE(RunUntil(bareheaded));
  player.Step(180);
  EXPECT_TRUE(TestDriver::Exists("Head/Worn"));
  EXPECT_FALSE(TestDriver::Exists("Head/Bare"));
}

TEST_F(MainMenu, WhoeverLeavesTheRiderEarlyFindsTheHelmetOn) {
  ASSERT_TRUE(RunUntil([] { return TestDriver::Exists("Head/Bare"); }));
  player.Press("Tabs/GARAGE");
  // 60 steps away and 30 back are half of the 180 that the test above allows for putting the
  // helmet on, so it must be on because the player left, not because time has passed.
  player.Step(60);
  player.Press("Tabs/MAIN");
  player.Step(30);
  EXPECT_TRUE(TestDriver::Exists("Head/Worn"));
  EXPECT_FALSE(TestDriver::Exists("Head/Bare"));
}

TEST_F(MainMenu, OnlyTheFirstSignThatIsPressedCounts) {
  const Camera& view = *MenuCameraController::Instance()->SceneCamera();
  player.Step(60);  // the view has glided to its station
  player.Drag("Signs/Race", {-120, 0});
  player.Step(60);
  EXPECT_TRUE(Ui::receivesTouches) << "a swipe over a sign turns the view and starts nothing";
  // Taken after the swipe, which has turned the view, so that the comparison below measures the
  // dive alone.
  const float wide = view.fieldOfView;
  const Vec3 place = view.object().Position();
  player.Press("Signs/Challenges");
  player.Step(5);
  EXPECT_LT(view.fieldOfView, wide);
  EXPECT_GT(Dot(view.object().Position() - place, view.object().Forward()), 0) << "the view dives forward";
  // The first sign has already closed the menu to touches, so the second can't be pressed and the
  // driver throws after its short wait.
  EXPECT_THROW(player.Press("Signs/Race", 0.05f), std::runtime_error);
  ASSERT_TRUE(RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }));
  ASSERT_TRUE(RunUntil(SceneLoader::IsMapSceneLoaded));
  // The refused press on the race sign must not have prepared a race either, and touches must work
  // again in the new scene.
  EXPECT_EQ(RaceEvent::Current(), nullptr);
  EXPECT_TRUE(Ui::receivesTouches);
}

TEST_F(MainMenu, AnEventHasASignOfItsOwn) {
  struct Events : EventCalls {
    void OnEventButton(const EventData& event) override { opened = event.id; }
    std::string opened;
  };
  Connected<EventCalls, Events> events;
  EXPECT_TRUE(TestDriver::Exists("Signs/Event")) << "there is always one on";
  EventService::CurrentEvents.clear();
  EventData& event = EventService::CurrentEvents.emplace_back();
  event.id = "SPRING";
  event.uiDefinition.emplace().common.eventName = "MENU_RACE";
  Scenes::FindComponent<MenuEventButton>(true)->Init(&event);
  // The event's name is a text key, and the sign has to show its translation.
  EXPECT_EQ(TestDriver::Get<TextObject3D>("Signs/Event").Text(), "race");
  player.Press("Signs/Event");
  EXPECT_EQ(events.opened, "SPRING");

  // Takes away the event that the sign was set up with. The sign still stands, but pressing it
  // must open nothing.
  EventService::CurrentEvents.clear();
  events.opened = "";
  player.Press("Signs/Event");
  EXPECT_EQ(events.opened, "") << "it is over";
}

TEST_F(MainMenu, EachLeagueHasItsTrophyAndAStarForEachStep) {
  struct Case {
    const char *league, *trophy;
    int stars;
  } cases[] = {{"BRONZE_1", "BRONZE", 1},
               {"MASTER_4", "MASTER", 4},
               {"GRANDMASTER_5", "GRANDMASTER", 5},
               {"UNRANKED", "Unranked", 0}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.league);
    int hidden = 0;
    // The callback counts how often the view closes; it has to be exactly once for each league.
    RankUpView::Show(each.league, [&] { ++hidden; });
    player.Step(2);
    std::vector<std::string> trophies;
    for (const Object* trophy : TestDriver::Get("Stage/Trophy").Children())
      if (trophy->IsActive()) trophies.push_back(trophy->name);
    EXPECT_THAT(trophies, testing::ElementsAre(each.trophy));
    size_t stars = 0;
    // Each active tier adds its children, so MASTER_4 must come to 4 in total, however the tiers
    // are arranged.
    for (const Object* tier : TestDriver::Get("Stage/Stars").Children())
      if (tier->IsActive()) stars += tier->Children().size();
    // Nobody has a step without a league, and what an earlier one has left isn't seen.
    if (each.stars > 0) {
      EXPECT_EQ(stars, static_cast<size_t>(each.stars));
    }
    EXPECT_EQ(TestDriver::Exists("Number/Letters"), each.stars > 0);
    if (each.stars > 0) {
      auto& caption = TestDriver::Get<TextObject3D>("Caption/Letters");
      EXPECT_EQ(caption.materials.at(0)->GetColor("_Color"), caption.primaryMaterial->GetColor("_Color"));
    }
    // The menu's camera rests while the trophy has the stage, and must be back once the view is
    // closed.
    EXPECT_FALSE(MenuCameraController::Instance()->SceneCamera()->IsActive());

    player.Press("RankUp/Anywhere");
    EXPECT_EQ(hidden, 0) << "the first tap only hurries it on";
    player.Back();
    player.Step(2);
    EXPECT_EQ(hidden, 1);
    EXPECT_TRUE(MenuCameraController::Instance()->SceneCamera()->IsActive());
    EXPECT_FALSE(TestDriver::Exists("Stage/Trophy"));
  }
}

TEST_F(MainMenu, TheBadgeMakesKnownWhatThePlayerLacks) {
  auto& badge = *Scenes::FindComponent<NewOfferWidget>();
  PurchasesData& shop = *PurchasesService::PurchasesData();
  std::vector<PurchasesItem*> offers = shop.FindAllItems("TOKEN_STORE");
  auto gear = std::ranges::find_if(
      offers, [](const PurchasesItem* item) { return item->newOffer && item->contents.gear; });
  // The test depends on the shipped shop: without a new piece of gear there, the badge would have
  // no reason to show.
  ASSERT_NE(gear, offers.end()) << "the token store has nothing new to wear";
  EXPECT_TRUE(badge.object().IsActive());

  // Two reasons for the badge are removed: the player gets the unlock group of all gear on offer,
  // and the bike skins are taken out of the offers. Initialize then has to judge anew and hide it.
  for (const PurchasesItem* item : offers)
    if (item->contents.gear)
      Record().unlocks.push_back(ClothingData::Find(item->contents.gear->id)->unlockGroup);
  for (PurchasesItem* item : offers) item->contents.bikeSkin.reset();
  badge.Initialize();
  EXPECT_FALSE(badge.object().IsActive());
}

TEST_F(MainMenu, PrizesOfEndedEventsComeOneAfterAnother) {
  struct Events : EventCalls {
    void ClaimPhase(const EventData&, const std::string& id,
                    std::function<void(const EventPhaseClaimResponse*)> answered) override {
      claimed.push_back(id);
      EventPhaseClaimResponse prize;
      // Answers at once, with null for a refused claim, so the order of the boxes doesn't depend
      // on the network.
      answered(id == "REFUSED" ? nullptr : &prize);
    }
    std::vector<std::string> claimed;
  };
  Connected<EventCalls, Events> events;
  EventData& over = EventService::CurrentEvents.emplace_back();
  // Copied before any phases are added, so the running event differs from the ended one in its end
  // time and gets a phase of its own.
  EventData on = over;
  on.endTime = NetworkClient::ServerTimeStamp() + 1000;
  PlayerEventData state;
  for (const char* id : {"REFUSED", "WON", "NO TIME", "CLAIMED"}) {
    over.phases.emplace_back().id = id;
    // The id is turned into a string because comparing two character pointers would compare
    // addresses, not text.
    state.phases.push_back({.id = id, .bestTimeMillis = id == std::string("NO TIME") ? 0 : 60000});
  }
  // CLAIMED is the last entry at this moment, so the mark must be set before the next states are
  // added.
  state.phases.back().claimed = true;
  on.phases.emplace_back().id = "ON";
  state.phases.push_back({.id = "ON", .bestTimeMillis = 60000});
  state.phases.push_back({.id = "FORGOTTEN", .bestTimeMillis = 60000});
  // Added last: a growing vector may move its elements, and "over" refers to one of them.
  EventService::CurrentEvents.push_back(on);
  Record().eventStates = {state};
  DataContext::Current().events = &EventService::CurrentEvents;

  Routine claims = Scenes::FindComponent<EventPhaseClaims>()->ClaimAll();
  player.Back();
  EXPECT_FALSE(TestDriver::Exists("MessageBox/Cancel")) << "prizes are not to be lost by a slip";
  player.Press("MessageBox/Ok");
  EXPECT_FALSE(claims.Done());
  player.Press("MessageBox/Ok");
  player.Press("MessageBox/Ok");  // the second box was empty, which is told too
  player.Step(2);
  EXPECT_TRUE(claims.Done());
  // Only two claims may go out. NO TIME has no result, CLAIMED has been paid, ON belongs to a
  // running event, and FORGOTTEN is a phase that no event has.
  EXPECT_THAT(events.claimed, testing::ElementsAre("REFUSED", "WON"));
}

TEST_F(MainMenu, NewsOfTheTeamAreToldWhenNothingElseIsOpen) {
  struct Teams : TeamCalls {
    const TeamAlertResponse* LastTeamAlert() override { return &alert; }
    void OpenAlertPopup(const TeamAlertResponse&) override { ++told; }
    TeamAlertResponse alert;
    int told = 0;
  };
  Connected<TeamCalls, Teams> teams;
  // The menu of SetUp stood before the team's answers were connected, so it has to be entered
  // again. The 90 steps give the news time to open.
  auto enterAgain = [&] {
    SceneLoader::LoadMainMenu(LoadingSource::Debug);
    ASSERT_TRUE(RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }) && RunUntil(MenuStands));
    player.Step(90);
  };
  enterAgain();
  EXPECT_EQ(teams.told, 1);
  // A waiting redirect opens a page of its own on entry. The news must hold back, so the count
  // stays at 1.
  MenuRedirect::SetRedirect("SETTINGS_OVERLAY", MenuRedirect::Type::Page,
                            MenuRedirect::ShopFocusType::Undefined);
  enterAgain();
  EXPECT_EQ(teams.told, 1);
}

}  // namespace
}  // namespace game
