// The roads that a boot can take, and what ends each of its waits.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/ui/test_driver.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/player_data_service.h"
#include "game/boot/boot_loader.h"
#include "game/boot/deep_linking.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/foundation/device/native_helper.h"
#include "game/foundation/flags.h"
#include "game/foundation/settings.h"
#include "game/services/event_service.h"
#include "game/services/season_service.h"
#include "game/services/teams_service.h"
#include "game/tabs/main_tabs.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/consents.h"
#include "game/telemetry/notifications/notification_service.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/page_manager.h"
#include "game/ui/popups/network_error_popup.h"
#include "game/ui/ui_answers.h"
#include "tests/boot/whole_game.h"

namespace game {
namespace {

using namespace engine;
using testing::Contains;
using testing::Not;

// Collects what analytics buffers while the game runs, and adds shorthands for reloading, passing
// time and being away. GoogleTest makes a new fixture for each test, so the reports start out
// empty.
class HandOver : public testing::Test, public WholeGame {
 protected:
  HandOver() {
    AnalyticsService::OnEventBuffered.Add([this](const AnalyticsEvent& event) {
      // A loading time is filed under its string value, any other event under its id, so both
      // kinds can be looked up in one list.
      reports.push_back(event.eventId == "LoadingTime" ? event.strValue : event.eventId);
    });
  }
  // The listener holds this fixture's address and must not outlive it. Clear drops every other
  // listener of the event as well.
  ~HandOver() override { AnalyticsService::OnEventBuffered.Clear(); }

  // Waits for the menu to go before waiting for it to stand; otherwise the old menu would count as
  // the new one.
  bool ComesUpAnew() {
    return RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }) && RunUntil(MenuStands);
  }
  // With the record as the test has changed it.
  bool ReloadsKeepingData() {
    // Afterwards the reports hold only what this reload has caused, which the checks for absent
    // reports depend on.
    reports.clear();
    BootLoader::Instance()->ReloadGame(false);
    return ComesUpAnew();
  }
  // Writes into the record in memory and sends nothing, so a reload that fetches the record anew
  // isn't bound to keep it. The player data must be loaded.
  static void SetLesson(int step) { PlayerDataService::PlayerData()->ftueProgress.ftueStepCompleted = step; }
  void Skip(float seconds) {
    // Runs many short frames, about 30 for 3 seconds, so that routines and timers advance as in
    // play. StayAway instead passes its whole time in a single paused frame.
    for (float passed = 0; passed < seconds; passed += 0.1f) engine.Frame(0.1f);
  }
  void StayAway(float seconds) {
    engine.SetPaused(true);
    engine.Frame(seconds);
    engine.SetPaused(false);
  }

  TestDriver player{engine};
  std::vector<std::string> reports;  // of loading screens, what they were for
};

TEST_F(HandOver, AReloadThatKeepsItsDataKeepsItsSession) {
  ASSERT_TRUE(RunUntil(MenuStands));
  // The changed name exists only in memory, so finding it after the reload proves that the record
  // was kept. The line break must be gone, and the tag must appear as plain text.
  PlayerDataService::PlayerData()->playerName = "<b>Kept\n";
  FullscreenBusyIndicator::Enabled(true);
  // Switched on twice, so that the reload has to clear the indicator completely and not just take
  // back one request.
  FullscreenBusyIndicator::Enabled(true);
  ASSERT_TRUE(ReloadsKeepingData());
  EXPECT_EQ(TestDriver::TextOf("PlayerName"), "<b>Kept") << "one line, and no tags of the player's making";
  EXPECT_TRUE(BootLoader::AllLoaded());
  EXPECT_TRUE(AuthenticationService::Authenticated);
  EXPECT_FALSE(FullscreenBusyIndicator::Enabled());
  NetworkClient::Instance()->TestError();
  EXPECT_TRUE(RunUntil(NetworkErrorPopup::Visible)) << "errors are still shown";
}

TEST_F(HandOver, AReloadOvertakesALoadAndAFade) {
  ASSERT_TRUE(RunUntil(MenuStands));
  bool faded = false;
  FullScreenFader::FadeIn(0.5f, 1.5f, [&] { faded = true; });
  player.Press("Race");
  Upstairs<BootCalls>().ReloadGame(true);
  ASSERT_TRUE(ComesUpAnew());
  // Gives the old game's race and fade three more seconds to turn up. Neither the scene change nor
  // the callback may survive the reload.
  Skip(3);
  EXPECT_TRUE(MenuStands()) << "the race of the game before must not arrive";
  EXPECT_FALSE(faded);
  EXPECT_NO_THROW(player.Press("Bar/Settings"));
  EXPECT_EQ(Errors(), 0);
}

TEST_F(HandOver, AReloadWhileTheLoadingScreenLeavesBringsItBack) {
  // The wait starts before there is a loading screen, hence the test for null. It ends in the
  // middle of the fade-out, which the reload then has to turn round.
  ASSERT_TRUE(RunUntil([] {
    return LoadingScreen::Instance() && LoadingScreen::Instance()->state() == LoadingScreen::State::FadeOut;
  }));
  TeamsService::FullTeamsQueried = false;
  Upstairs<BootCalls>().ReloadGame(true);
  Skip(1);
  EXPECT_TRUE(LoadingScreen::Instance()->Visible());
}

TEST_F(HandOver, AMenuThatIsAboutToGoIsntShownAnyMore) {
  ASSERT_TRUE(RunUntil(MenuStands));
  player.Press("Challenges");
  ASSERT_TRUE(RunUntil(SceneLoader::IsMapSceneLoaded));
  HttpCall::delay = [] { return 150; };  // frames: the reload waits for what the player has done
  NetworkManager::Instance()->SendPost(NetworkClient::SERVER_ADDRESS + "/api/game/player",
                                       R"({"name":"Pat"})");
  Upstairs<BootCalls>().ReloadGame(true);
  auto uncovered = [] { return !LoadingScreen::Instance()->BlockInput(); };
  auto swept = [] { return !SceneLoader::IsMapSceneLoaded(); };
  // Stops at whichever comes first. If the cover opened while the map was still loaded, the check
  // of swept would fail, so this tests the order and not just the outcome.
  EXPECT_TRUE(RunUntil([&] { return uncovered() || swept(); }));
  EXPECT_TRUE(swept());
  // The delay is static and would slow down the tests that follow, so it is put back by hand.
  HttpCall::delay = {};
  EXPECT_TRUE(RunUntil(MenuStands));
}

TEST_F(HandOver, AServiceThatNeverGetsReadyIsLeftBehind) {
  Flags::SetTemporaryFlag(Flags::PersonalSeason, false);  // nobody asks for it, and so nobody ends it
  SeasonService::SeasonDataReady = false;
  ASSERT_TRUE(RunUntil(BootLoader::PlayerDataLoaded));
  // Five seconds before the patience runs out the boot must still be waiting. After that it has to
  // go on to the menu without the season.
  Skip(BootLoader::kPatience - 5);
  EXPECT_FALSE(BootLoader::AllLoaded());
  EXPECT_TRUE(RunUntil(MenuStands));
}

TEST_F(HandOver, AWaitThatNothingEndsShowsTheErrorPopup) {
  // Somebody loses the boot's requests.
  ASSERT_TRUE(RunUntil([] { return AuthenticationService::Authenticated; }));
  // Repeated over five frames, so that requests sent in the meantime are lost too. Nothing is left
  // to end the wait but the boot's own patience.
  for (int frame = 0; frame < 5; ++frame) {
    NetworkManager::Instance()->Initialize();
    player.Step();
  }
  Skip(BootLoader::kPatience + 2);
  ASSERT_TRUE(NetworkErrorPopup::Visible());
  player.Press("NetworkError/Reload");
  EXPECT_TRUE(RunUntil(MenuStands));
}

TEST_F(HandOver, ThePlayerMayTakeTheirTimeOverAQuestionOfTheLogin) {
  ASSERT_TRUE(RunUntil(MenuStands));
  AuthenticationService::Cookie().zarLoginMethod = LoginMethod::Facebook;  // without consent to it
  AuthenticationService::Cookie().Save();
  Upstairs<BootCalls>().ReloadGame(true);
  // The bootstrap scene with an uncovered screen means that the question is showing. From there
  // the patience is overrun by two seconds, and no error may appear, since the player and not the
  // network is being waited for.
  ASSERT_TRUE(
      RunUntil([] { return SceneLoader::IsBootstrapLoaded() && !LoadingScreen::Instance()->BlockInput(); }));
  Skip(BootLoader::kPatience + 2);
  EXPECT_FALSE(NetworkErrorPopup::Visible());
}

TEST_F(HandOver, AnExceptionWhileLoadingShowsTheErrorPopup) {
  ASSERT_TRUE(RunUntil(MenuStands));
  {
    struct Broken : UiAnswers {
      void ShowConnectionLost(bool) override {
        // Throws once, on the first call during loading. Calls made after loading don't use up the
        // one exception, because the left side of the condition is tested first.
        if (!BootLoader::AllLoaded() && !std::exchange(thrown, true)) throw std::runtime_error("on purpose");
      }
      bool thrown = false;
    };
    // Lives only to the end of this block, so the reload from the popup below runs without the
    // answers that throw.
    Connected<UiCalls, Broken> ui;
    Upstairs<BootCalls>().ReloadGame(true);
    ASSERT_TRUE(RunUntil(NetworkErrorPopup::Visible, 5));
  }
  player.Press("NetworkError/Reload");
  EXPECT_TRUE(RunUntil(MenuStands));
}

TEST_F(HandOver, AReturningPlayerIsAskedForConsentFirst) {
  ASSERT_TRUE(RunUntil(MenuStands));
  // One finished race with the consent question still open makes a returning player. The reload
  // must be one that keeps the data, since the race is noted only in memory.
  Preferences::SetInt("sdk_consent_asked", 0);
  PlayerDataService::PlayerData()->statistics.gameplay.racesFinished = 1;
  reports.clear();
  Upstairs<BootCalls>().ReloadGame(false);
  player.WaitFor("MessageBox/Ok", 40);
  // The boot's patience runs out while the box is open. It must neither go on to the menu nor send
  // the balance report before there is an answer.
  Skip(BootLoader::kPatience + 2);
  EXPECT_TRUE(SceneLoader::IsBootstrapLoaded()) << "the player may take their time";
  EXPECT_THAT(reports, Not(Contains("BalanceCurrencySOFT_CURRENCY")));
  player.Press("MessageBox/Ok");
  player.Press("Preferences/Close");
  ASSERT_TRUE(RunUntil(MenuStands));
  EXPECT_TRUE(Consents::ConsentAsked());
  // The preferences were closed without a choice, so the question counts as asked while all three
  // groups stay off.
  EXPECT_FALSE(Consents::FunctionalitySdksEnabled() || Consents::PerformanceSdksEnabled() ||
               Consents::MarketingSdksEnabled());
  EXPECT_THAT(reports, Contains("BalanceCurrencySOFT_CURRENCY"));
  EXPECT_EQ(Errors(), 0);
}

TEST_F(HandOver, AnEventIsPromotedOnce) {
  ASSERT_TRUE(RunUntil(MenuStands));
  EventService::CurrentEvents.emplace_back().id = "SPRING";
  PlayerDataService::PlayerData()->eventPromo = "SPRING";
  Flags::SetFlag(Flags::Event, 0);
  ASSERT_TRUE(ReloadsKeepingData());
  EXPECT_THAT(reports, Not(Contains("EventPromoShown"))) << "events are switched off";
  Flags::SetFlag(Flags::Event, 1);
  // Called directly because the sheet has to be dismissed before the menu is awaited. The reports
  // aren't cleared here, but the check above has shown that they hold no promotion yet.
  BootLoader::Instance()->ReloadGame(false);
  player.Press("Promo/Sheet/Dismiss", 40);
  ASSERT_TRUE(RunUntil(MenuStands));
  EXPECT_THAT(reports, Contains("EventPromoShown"));
  // The event, the flag and the link to it are unchanged, so only the memory of the first showing
  // can hold the promotion back.
  ASSERT_TRUE(ReloadsKeepingData());
  EXPECT_THAT(reports, Not(Contains("EventPromoShown")));
}

TEST_F(HandOver, ALinkSkipsOnlyTheLastLessons) {
  auto wardrobeIsOpen = [] {
    return MainTabs::CurrentUIPage() && MainTabs::CurrentUIPage()->PageId() == "GEAR";
  };
  platform::DeepLinks::Activate("vantoravale://open?route=GEAR");
  ASSERT_TRUE(RunUntil(MenuStands));
  EXPECT_TRUE(RunUntil(wardrobeIsOpen, 2));
  // The limit lies between 200 and 201: at 200 the lessons go first and the wardrobe stays shut,
  // at 201 the link is followed. The link is activated once, before the first menu, and has to
  // last through the reloads.
  SetLesson(200);
  ASSERT_TRUE(ReloadsKeepingData());
  EXPECT_THAT(reports, Contains("FtueLoadMainMenu"));
  EXPECT_FALSE(RunUntil(wardrobeIsOpen, 2));
  SetLesson(201);
  ASSERT_TRUE(ReloadsKeepingData());
  EXPECT_TRUE(RunUntil(wardrobeIsOpen, 2));
}

TEST_F(HandOver, ALinkToTheMapOpensIt) {
  ASSERT_TRUE(RunUntil(MenuStands));
  platform::DeepLinks::Activate("vantoravale://open?route=EVENT&focus=map");
  EXPECT_EQ(DeepLinkListener::Instance()->Query().Get("focus"), "map");
  ASSERT_TRUE(RunUntil([] {
    return Scenes::Active().name() == "MapScene" &&
           LoadingScreen::Instance()->state() == LoadingScreen::State::Hidden;
  }));
  // The query can be read as soon as the link is activated and must be used up once the map
  // stands, so that it isn't followed twice.
  EXPECT_TRUE(DeepLinkListener::Instance()->Query().empty());
  EXPECT_EQ(Errors(), 0);
}

TEST_F(HandOver, LowDetailAndTheBatterySaverHalveTheFrames) {
  ASSERT_TRUE(RunUntil(MenuStands));
  GraphicsDetailManager::SetDefaultDetailLevelFromDatabase("Low");
  EXPECT_EQ(engine.frameRate, 30);
  // A quality that is already stored wins over the database: the same "Low" that gave 30 frames
  // now leaves 60.
  Preferences::SetInt(KEY_GRAPHICS_QUALITY, 4);
  GraphicsDetailManager::SetDefaultDetailLevelFromDatabase("Low");
  EXPECT_EQ(engine.frameRate, 60);
  for (bool saving : {true, false}) {
    Settings::SetFlag(Settings::PREFS_KEY_BATTERY_SAVER, saving);
    // The flag alone changes nothing that this test relies on; the frame rate is worked out again
    // in this call, so the flag must be set first.
    GraphicsDetailManager::OnToggleBatterySaver();
    EXPECT_EQ(engine.frameRate, saving ? 30 : 60);
  }
}

TEST_F(HandOver, ALongPauseSparesTheFirstLessonsAndIsReported) {
  ASSERT_TRUE(RunUntil(MenuStands));
  // 500 seconds are far beyond the pause that otherwise reloads the game. At lesson 180 it must
  // still not happen, at 181 it must, and the report has to be there as soon as the pause ends.
  SetLesson(180);
  StayAway(500);
  Skip(1);
  EXPECT_THAT(reports, Not(Contains("BackgroundReload")));
  SetLesson(181);
  StayAway(500);
  EXPECT_THAT(reports, Contains("BackgroundReload"));
  EXPECT_TRUE(ComesUpAnew());
}

TEST_F(HandOver, AChangedSettingIsReported) {
  ASSERT_TRUE(RunUntil(MenuStands));
  std::vector<AnalyticsEvent> events;
  // Registered under an owner so that it can be removed alone, leaving the fixture's listener in
  // place. It must go before the test returns, because it refers to the local list.
  AnalyticsService::OnEventBuffered.Add(*BootLoader::Instance(),
                                        [&](const AnalyticsEvent& event) { events.push_back(event); });
  Settings::SetFlag(Settings::PREFS_KEY_MUSIC, false);
  // A debug value is changed as well, yet exactly one event may arrive: the one for the music.
  Settings::SetDebugStat(Settings::PREFS_KEY_DEBUG_STAT_TRACTION, 5);
  AnalyticsService::OnEventBuffered.Remove(*BootLoader::Instance());
  ASSERT_EQ(events.size(), 1u);
  EXPECT_EQ(events[0].eventId, "SettingChanged");
  EXPECT_EQ(platform::TextOf(events[0].data->Get("setting_name")), "MusicEnabled");
  EXPECT_EQ(platform::TextOf(events[0].data->Get("setting_value")), "False");
}

TEST_F(HandOver, RemindersAreDueOnlyWhileThePlayerIsAway) {
  ASSERT_TRUE(RunUntil(MenuStands));
  // Losing the focus makes the reminder active and regaining it calls the reminder off, so nobody
  // is reminded during play.
  engine.SetFocus(false);
  EXPECT_TRUE(NotificationService::NotificationActive(NotificationType::OneDayNoPlay));
  EXPECT_FALSE(BootState::gameHasFocus);
  engine.SetFocus(true);
  EXPECT_FALSE(NotificationService::NotificationActive(NotificationType::OneDayNoPlay));
  EXPECT_TRUE(BootState::gameHasFocus);
}

TEST_F(HandOver, AnIdleMenuSavesPowerAndTheNextSceneDoesNotInheritIt) {
  ASSERT_TRUE(RunUntil(MenuStands));
  EXPECT_FLOAT_EQ(Time::fixedStep, 0.02f);
  Skip(14);
  EXPECT_EQ(engine.frameRate, 15);
  SceneLoader::LoadMainMenu(LoadingSource::Debug);
  ASSERT_TRUE(RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }));
  // Checked as soon as the old menu is gone: the 15 frames of the idle menu must already be back
  // at 60 for whatever loads next.
  EXPECT_EQ(engine.frameRate, 60);
}

TEST_F(HandOver, TheGamesOwnBoxStandsInForTheSystems) {
  ASSERT_TRUE(RunUntil(MenuStands));
  bool answered = false;
  AndroidNativeHelper::ShowOkMessage("Title", "Text", "OK", [&] { answered = true; });
  player.Press("MessageBox/Ok");
  EXPECT_TRUE(answered);
}

TEST(DeepLinks, EachRouteLeadsToItsPlace) {
  // One event of each kind that the routes tell apart. The type "other" has no place to lead to,
  // so a link to ODD must be refused.
  for (auto [id, type] : {std::pair{"CUP", "Primary"}, {"TOUR", "MAP"}, {"ODD", "other"}}) {
    EventData& event = EventService::CurrentEvents.emplace_back();
    event.id = id;
    event.type = type;
  }
  using Focus = MenuRedirect::ShopFocusType;
  // A null id means that the link must not redirect at all. An unknown shop focus still opens the
  // shop, %20 arrives as a space, and routes and keys are case-sensitive. A named event outweighs
  // the focus: "primary" with TOUR leads to the map, because TOUR is a map event.
  struct Case {
    const char *query, *id;
    Focus focus = Focus::Undefined;
    const char* parameter = "";
  } cases[] = {{"route=SHOP&focus=gold", "SHOP", Focus::Gold},
               {"route=SHOP&focus=tyres", "SHOP"},
               {"route=GARAGE&param=BIKE%201", "GARAGE", Focus::Undefined, "BIKE 1"},
               {"route=TEAMS", "TEAMS"},
               {"route=EVENT&focus=primary", "EVENT"},
               {"route=EVENT&focus=primary&param=TOUR", "MAP_EVENT_VIEW"},
               {"route=EVENT&param=CUP&exact=true", "EVENT"},
               {"route=EVENT&focus=map&param=GONE", nullptr},
               {"route=EVENT&param=ODD", nullptr},
               {"route=EVENT", nullptr},
               {"route=DEZEVIV&amp;param=X7", nullptr},
               {"route=shop", nullptr},
               {"Route=SHOP", nullptr}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.query);
    // Without this, the redirect of the previous case would answer for a link that ought to be
    // refused.
    MenuRedirect::ClearRedirection();
    DeepLinking::LinkActivated(platform::DeepLinks::Parse(std::string("vantoravale://open?") + each.query));
    DeepLinkRedirectHelper::SetRedirectFromDeepLinking();
    EXPECT_FALSE(DeepLinkRedirectHelper::HasPendingRequests);
    // Has to stop the test on a mismatch, since the active redirect is dereferenced below.
    ASSERT_EQ(MenuRedirect::HasRedirect(), each.id != nullptr);
    if (!each.id) continue;
    const MenuRedirect::RedirectData& redirect = *MenuRedirect::ActiveRedirect();
    EXPECT_EQ(redirect.id, each.id);
    EXPECT_EQ(redirect.shopFocus, each.focus);
    EXPECT_EQ(redirect.extraParam, each.parameter);
    EXPECT_EQ(redirect.scene == MenuRedirect::RedirectScene::Map, redirect.id == "MAP_EVENT_VIEW");
  }
}

}  // namespace
}  // namespace game
