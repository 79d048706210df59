/*
 * Boots the game headless against a real local server and cuts the connection at a chosen request,
 * to see that the popup appears and that its button brings the game back. The requests pass
 * through FaultyLink, whose callback in Outage notes each path and decides whether it is lost. A
 * test names a path in stopAt, waits for the popup, then resets stopAt and stopped before it
 * presses Reload. The parameterised tests do this for single requests of the boot and of a race,
 * while others cut a start again and again or check that the list of requests is complete.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/ui/test_driver.h"
#include "game/backend/ghost_service.h"
#include "game/backend/requests/network_client.h"
#include "game/boot/local_server.h"
#include "game/data/data_context.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/tables.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/settings.h"
#include "game/race/game_session.h"
#include "game/social/settings/language_selection_page.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "tests/online/faulty_link.h"
#include "tests/past_the_tutorial.h"

namespace game {
namespace {

// Everything that a first start asks the server for.
constexpr const char* kRequests[] = {"/download/assets",
                                     "/register",
                                     "/access/create",
                                     "/access/refresh",
                                     "/api/game/data",
                                     "/ageCheck",
                                     "/storage/levels",
                                     "/storage/reputation_track_rewards_1_1_0",
                                     "/api/stores",
                                     "/api/store/iaps",
                                     "/api/storyline",
                                     "/api/events/",
                                     "/api/team",
                                     "/api/team/alerts/check",
                                     "/api/season",
                                     "/api/season/data",
                                     "/api/challenge/daily",
                                     "/api/custom-events/get-events",
                                     "/api/achievements"};

// And what the statistics ask for beside it, whenever they get to it.
bool IsOfTheStatistics(const std::string& path) {
  // Matched apart from the list because their timing varies: a stop at one of them would make the
  // count of popups uncertain.
  return path == "/variables" || path == "/api/game/matchmaking";
}

// With these BootPastTheTutorial passes it.
bool IsOfTheTutorial(const std::string& path) {
  return path == "/api/bikes/claim" || path == "/api/tutorial/ftue" || path == "/api/gameFlags";
}

// The whole game without a window; its server can be out of reach.
class Outage : public testing::TestWithParam<const char*> {
 protected:
  // The order of the members matters: the server takes its data folder from the engine, and the
  // link needs the server's port. The strings, sets and flags that the callback uses are declared
  // before the link, so they exist before it does and are destroyed after it.
  Outage()
      : server(LocalServer::ProgramBesideGame(), engine.options().data / "server", CONTENT_DIR,
               {.developer = true}),
        link(Port(server.Address()), [this](const httplib::Request& request, int) {
          {
            std::lock_guard lock(mutex);
            asked.insert(request.path);
            // Inserting succeeds only for a path not seen here before, so a path stops the game
            // once and passes when it is tried again. While stopped is set nothing is inserted,
            // which keeps one entry for one outage.
            if (stopAtEachNew && !stopped && !IsOfTheStatistics(request.path) &&
                !IsOfTheTutorial(request.path))
              stopped = stoppedAt.insert(request.path).second;
          }
          // A latch: from the first match on, all requests are lost until a test clears stopped.
          // The match is by prefix, so "/api/season" also stops at "/api/season/data".
          if (request.path.starts_with(stopAt)) stopped = true;
          return stopped ? FaultyLink::Fault::LoseRequest : FaultyLink::Fault::None;
        }) {
    // The game talks to the link instead of the server. This has to be set before a test boots the
    // game.
    NetworkClient::SERVER_ADDRESS = link.Address();
  }

  static int Port(const std::string& address) { return std::stoi(address.substr(address.rfind(':') + 1)); }

  engine::Engine engine{{.headless = true, .content = CONTENT_DIR}};
  engine::TestDriver player{engine};
  std::atomic<bool> stopped = false;
  std::atomic<bool> stopAtEachNew = false;
  // A path that the game doesn't ask for, so by default nothing is stopped.
  std::string stopAt = "/nowhere";
  std::mutex mutex;
  std::set<std::string> asked, stoppedAt;
  LocalServer server;
  FaultyLink link;
};

// GoogleTest wants plain, unique names for its parameters, so all but letters and digits is
// dropped: "/api/team/alerts/check" becomes "apiteamalertscheck".
std::string NameOf(const testing::TestParamInfo<const char*>& info) {
  std::string name = info.param;
  std::erase_if(name, [](unsigned char c) { return !std::isalnum(c); });
  return name;
}

}  // namespace

TEST_P(Outage, ShowsThePopupAndTheButtonBringsTheGameBack) {
  stopAt = GetParam();
  BootPastTheTutorial();
  ASSERT_NO_THROW(player.WaitFor("NetworkError/Reload", 60));
  EXPECT_EQ(player.TextOf("NetworkError/Title"), "Lost the signal");
  // Both have to be reset, and before the press: with stopAt still set the retry would set stopped
  // again.
  stopAt = "/nowhere";
  stopped = false;
  player.Press("NetworkError/Reload");
  ASSERT_TRUE(player.StepUntil([] { return SceneLoader::IsMainMenuLoaded() && BootState::allLoaded; }, 60));
  // The condition is never true, so this merely lets the game run on, long enough for a late popup
  // to show itself.
  player.StepUntil([] { return false; }, 5);
  EXPECT_FALSE(player.Exists("NetworkError/Reload"));
}
INSTANTIATE_TEST_SUITE_P(Each, Outage, testing::ValuesIn(kRequests), NameOf);

// In the middle of a race too: its riders and recordings before it, its result after it.
class RaceOutage : public Outage {
 protected:
  static int Points() { return DataContext::Current().player->reputationTrack.playerReputation; }
};

TEST_P(RaceOutage, LeadsBackToTheMenu) {
  BootPastTheTutorial();
  ASSERT_TRUE(player.StepUntil([] { return SceneLoader::IsMainMenuLoaded(); }, 60));
  const int points = Points();
  // Set only once the menu is there, so that the outage falls into the race and not into the boot.
  stopAt = GetParam();
  RaceEvent::CreateNewRaceEvent(LevelData::CurrentLevel()->id, GameMode::PvpLadder, 3, true, "");
  SceneLoader::LoadGameplay(LevelData::CurrentLevel()->scene);
  player.Press("Ways/Start", 60);
  // The recording is sent after a ride, not while the race loads. This case therefore goes on to
  // the start and sends a short recording itself, instead of riding the track.
  if (stopAt == "/api/dev/record") {
    ASSERT_TRUE(
        player.StepUntil([] { return GameSession::SessionState() == GameSession::State::WaitToStart; }, 60));
    GhostService::SendGhostData(60000, "recording", 1, {});
    // Still under way right after sending. Once the popup stands it must count as ended although
    // it failed, or whoever waits for it would be stuck.
    EXPECT_FALSE(GhostService::UploadEnded());
  }
  ASSERT_NO_THROW(player.WaitFor("NetworkError/Reload", 90));
  EXPECT_TRUE(GhostService::UploadEnded()) << "results and the way to the menu wait for this";
  stopAt = "/nowhere";
  stopped = false;
  player.Press("NetworkError/Reload");
  const bool ridden = std::string(GetParam()) == "/api/dev/record";
  if (ridden) player.Press("EventPromo/Promo/Sheet/Dismiss", 60);  // who has points hears of the event
  ASSERT_TRUE(player.StepUntil([] { return SceneLoader::IsMainMenuLoaded() && BootState::allLoaded; }, 60));
  EXPECT_EQ(RaceEvent::Current(), nullptr);
  // Points may only have grown in the case that sent a recording. The other two are cut off before
  // there is any result.
  EXPECT_EQ(Points() > points, ridden) << "a race counts that has been ridden to its end";
  EXPECT_FALSE(player.Exists("NetworkError/Reload"));
}
INSTANTIATE_TEST_SUITE_P(Each, RaceOutage,
                         testing::Values("/api/dev/opponents", "/ghosts/", "/api/dev/record"), NameOf);

TEST_F(Outage, ALanguageThatTheServerNeverHeardOfIsNotSpoken) {
  BootPastTheTutorial();
  player.WaitFor("Bar/Settings", 60);
  // Only the request that tells the server of the new language is lost; the boot before it went
  // undisturbed.
  stopAt = "/api/game/player/language";
  auto* page = Scenes::FindComponent<LanguageSelectionPage>(true);
  ASSERT_NE(page, nullptr);
  page->OnLanguageSelected(SystemLanguage::German);
  EXPECT_TRUE(FullscreenBusyIndicator::Enabled());
  player.WaitFor("NetworkError/Reload", 60);
  player.StepUntil([] { return false; }, 2);
  EXPECT_TRUE(SceneLoader::IsMainMenuLoaded()) << "nothing reloads behind the popup";
  EXPECT_FALSE(FullscreenBusyIndicator::Enabled());
  // The setting stays at English, as the change was never confirmed.
  EXPECT_EQ(Settings::Language(), SystemLanguage::English);
  EXPECT_EQ(player.TextOf("NetworkError/Title"), "Lost the signal");
}

// One unlucky first start: the server goes away before every single request, each table's too.
TEST_F(Outage, OneAfterAnotherInTheSameStart) {
  stopAtEachNew = true;
  BootPastTheTutorial();
  auto popup = [] { return engine::TestDriver::Exists("NetworkError/Reload"); };
  auto through = [] {
    return SceneLoader::IsMainMenuLoaded() && DataContext::Current().tables->reputationTrack.Loaded();
  };
  size_t popups = 0;
  // Runs until a popup appears or the start is through with nothing stopped. The second half ends
  // the loop when the start is through, and also when neither happens within the time given.
  while (player.StepUntil([&] { return popup() || (through() && !stopped); }, 60) && popup()) {
    ++popups;
    // What is still queued has to be lost in this outage. If it got through after stopped is
    // cleared, it could set off the next one while this popup still stands.
    player.StepUntil([] { return !NetworkManager::Instance()->RequestsInQueue(); });
    stopped = false;
    player.Press("NetworkError/Reload");
  }
  EXPECT_TRUE(through());
  // The link's callback writes the same set under this lock.
  std::lock_guard lock(mutex);
  EXPECT_GT(stoppedAt.size(), 20u);
  // One popup for one outage: none may be swallowed, and none may come twice.
  EXPECT_EQ(popups, stoppedAt.size());
}

TEST_F(Outage, TheListOfRequestsIsComplete) {
  BootPastTheTutorial();
  ASSERT_TRUE(player.StepUntil([] { return SceneLoader::IsMainMenuLoaded(); }, 60));
  // Gives requests that follow the menu's appearance time to be noted too.
  player.StepUntil([] { return false; }, 2);
  for (const std::string& path : asked) {
    // Any table under "/storage/" is accepted, since kRequests names only two of them as examples.
    bool listed = path.starts_with("/storage/") || IsOfTheStatistics(path) || IsOfTheTutorial(path);
    for (std::string_view known : kRequests) listed |= path == known;
    EXPECT_TRUE(listed) << path;
  }
}

}  // namespace game
