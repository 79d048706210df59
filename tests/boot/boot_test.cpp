/*
 * Boots the whole game and checks that it reaches the main menu and gets back there after whatever
 * brings it up anew: a direct call, a new language, a link, a long pause or the death of its local
 * server. The tests wait with RunUntil for a state of the scenes and then compare player data,
 * settings or redirects. The last test needs no game and feeds command lines to ReadOptions.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <fstream>
#include <thread>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/ui/test_driver.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/boot/boot_loader.h"
#include "game/boot/deep_linking.h"
#include "game/boot/local_server.h"
#include "game/boot/main_options.h"
#include "game/data/player/player_data.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "platform/deep_links.h"
#include "tests/boot/whole_game.h"

namespace game {
namespace {

class BootTest : public testing::Test, public WholeGame {};

TEST_F(BootTest, ReachesTheMenuAndComesBackAfterAReload) {
  ASSERT_TRUE(RunUntil([] { return SceneLoader::IsMainMenuLoaded(); }));
  EXPECT_TRUE(BootState::allLoaded);
  ASSERT_NE(PlayerDataService::PlayerData(), nullptr);
  std::string player = PlayerDataService::PlayerData()->id;
  EXPECT_FALSE(player.empty());

  Upstairs<BootCalls>().ReloadGame(true);
  // The menu has to be seen gone first. Waiting straight away for a loaded menu would be satisfied
  // by the old one.
  ASSERT_TRUE(RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }));
  ASSERT_TRUE(RunUntil([] { return SceneLoader::IsMainMenuLoaded(); }));
  EXPECT_EQ(PlayerDataService::PlayerData()->id, player);
  EXPECT_EQ(Errors(), 0);
}

// Whatever asks for a reload: the menu goes, and stands again.
TEST_F(BootTest, LanguageLinksAndLongPausesBringTheGameUpAnew) {
  ASSERT_TRUE(RunUntil([] { return SceneLoader::IsMainMenuLoaded(); }));
  auto reloads = [&] {
    return RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }) &&
           RunUntil([] { return SceneLoader::IsMainMenuLoaded(); });
  };

  // Chosen on another device: the record says so, and the game follows.
  engine::Routine language = PlayerDataService::Async_SendSetLanguage(*BootLoader::Instance(), "de");
  // The reload must not start before the language has been sent, or the record it fetches could
  // still hold the old one.
  ASSERT_TRUE(RunUntil([&] { return language.Done(); }));
  Upstairs<BootCalls>().ReloadGame(true);
  ASSERT_TRUE(reloads());
  EXPECT_EQ(Settings::Language(), SystemLanguage::German);
  EXPECT_EQ(LocalizationHelper::Find("NETWORK_ERROR_HEADER"), "Signal verloren");

  // Two links with different schemes and routes; the route that remains has to be the one from the
  // game's own scheme.
  platform::DeepLinks::Activate("otherapp://open?route=GARAGE");
  platform::DeepLinks::Activate("vantoravale://open?route=SHOP&focus=gold");
  ASSERT_TRUE(reloads());
  EXPECT_EQ(DeepLinking::GetParam("route"), "SHOP");

  engine.SetPaused(true);
  // The whole absence passes in one paused frame. 119 seconds must leave the menu standing and 121
  // must reload it, so the limit lies between the two.
  engine.Frame(119);
  engine.SetPaused(false);
  EXPECT_FALSE(RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }, 0.5f));
  engine.SetPaused(true);
  engine.Frame(121);
  engine.SetPaused(false);
  EXPECT_TRUE(reloads());
}

TEST_F(BootTest, AKilledServerIsBackBeforeThePlayerNotices) {
  ASSERT_TRUE(RunUntil([] { return SceneLoader::IsMainMenuLoaded(); }));
  std::string player = PlayerDataService::PlayerData()->id;
  int child = 0;
  // On Linux the main thread's id equals the process id, so this file lists the children that the
  // main thread started. If nothing can be read, child stays 0 and the next check stops the test
  // before kill, where 0 would mean the whole process group.
  std::ifstream("/proc/self/task/" + std::to_string(getpid()) + "/children") >> child;
  ASSERT_GT(child, 0);
  ASSERT_EQ(kill(child, SIGKILL), 0);
  siginfo_t death{};
  // Waits for the death but, through WNOWAIT, leaves the child to be reaped by its owner, who can
  // still find out that it died.
  ASSERT_EQ(waitid(P_PID, static_cast<id_t>(child), &death, WEXITED | WNOWAIT), 0);

  std::string url = NetworkClient::SERVER_ADDRESS + "/api/game/player";
  // Sent while the server is known to be dead. The request has to succeed all the same, and the
  // new name has to survive the reload below.
  Request request = NetworkManager::Instance()->SendPost(url, R"({"name":"Phoenix"})");
  ASSERT_TRUE(RunUntil([&] { return request->Ended(); }));
  EXPECT_TRUE(request->Succeeded());
  EXPECT_FALSE(engine::TestDriver::Exists("NetworkError/Reload"));

  Upstairs<BootCalls>().ReloadGame(true);
  ASSERT_TRUE(RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }));
  ASSERT_TRUE(RunUntil([] { return SceneLoader::IsMainMenuLoaded(); }));
  EXPECT_EQ(PlayerDataService::PlayerData()->id, player);
  EXPECT_EQ(PlayerDataService::PlayerData()->playerName, "Phoenix");
}

}  // namespace

TEST(Options, GiveOneClearLineForAMistake) {
  std::string error;
  auto read = [&](std::vector<std::string> arguments) { return ReadOptions(arguments, error); };
  auto options = read({"--size", "540x960", "--exit-after", "2.5", "vantoravale://open?route=SHOP"});
  ASSERT_TRUE(options);
  EXPECT_EQ(options->engine.height, 960);
  EXPECT_EQ(options->exitAfter, 2.5f);
  EXPECT_EQ(options->deepLink, "vantoravale://open?route=SHOP");
  for (std::vector<std::string> wrong : {std::vector<std::string>{"--speed"},
                                         {"--size", "9"},
                                         {"--data"},
                                         {"link"},
                                         {"--server", "ftp://x"},
                                         {"a://b", "--headless"},
                                         {"--exit-after", "-1"}}) {
    // Emptied each time, so that the message for one mistake can't pass for the message of the
    // next.
    error.clear();
    EXPECT_FALSE(read(wrong)) << wrong[0];
    EXPECT_FALSE(error.empty() || error.find('\n') != std::string::npos);
  }
}

}  // namespace game
