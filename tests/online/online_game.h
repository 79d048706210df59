#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/json.h"
#include "engine/core/object.h"
#include "engine/core/temporary_folder.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/game_answers.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "server/http/game_server.h"
#include "tests/backend/noted_errors.h"
#include "tests/past_the_tutorial.h"

// The game without its screens, and its server. Both keep their data in folders of their own and can be
// restarted.
class OnlineGame : public testing::Test, protected NotedErrors {
 protected:
  OnlineGame() {
    game::NetworkManager::NetworkTimeout = 100;  // a busy machine is no reason to ask again
  }
  ~OnlineGame() override {
    StopGame();
    server.reset();
  }

  void StartServer() {
    server.reset();
    server =
        std::make_unique<server::GameServer>(server::ServerOptions{.port = port,
                                                                   .data = folder / "server",
                                                                   .content = CONTENT_DIR,
                                                                   .published = published,
                                                                   .developer = true,
                                                                   .clock = [] { return 1'800'000'000; }});
    port = server->port();
  }

  void StopGame() {
    game::DataContext::Current() = {};
    engine.reset();
  }

  // Up to the open session of a player who is past the tutorial; `address` may name something between game
  // and server.
  void StartGame(const std::string& device, const std::string& address = "") {
    SwitchOn(device, address);
    Reload();
    if (Player().IsFtueCompleted()) return;
    game::SkipTutorial();
    Settle();
  }

  // Up to the first request.
  void SwitchOn(const std::string& device, std::string address = "") {
    StopGame();
    if (address.empty()) address = "http://127.0.0.1:" + std::to_string(port);
    game::NetworkClient::SERVER_ADDRESS = address;
    std::filesystem::create_directories(folder / device);
    engine = std::make_unique<engine::Engine>(
        engine::EngineOptions{.headless = true, .content = CONTENT_DIR, .data = folder / device});
    answers.emplace();
    engine::Object& object = engine::Object::Make("Network");
    manager = &object.Add<game::NetworkManager>();
    client = &object.Add<game::NetworkClient>();
  }

  // What the boot does before the menu stands.
  void Reload() {
    game::PlayerDataService::Reset();
    game::DataAssetService::Reset();
    game::AuthenticationService::InitConnectivity();
    game::AuthenticationService::Async_Authenticate(*client, false);
    game::DataAssetService::Async_GetDownloadAssetList(*client);
    game::DataAssetService::Async_DownloadAndProcessLocalization(*client);
    ASSERT_TRUE(RunUntil([] { return game::AuthenticationService::Authenticated; })) << Errors();
    game::PlayerDataService::Async_GetPlayerData(*client);
    game::DataAssetService::Async_GetDownloadAndProcessDataAssets(*client, {});
    ASSERT_TRUE(RunUntil([] {
      return game::PlayerDataService::Initialized() && game::DataAssetService::AssetsReady();
    })) << Errors();
  }

  bool RunUntil(const std::function<bool()>& holds, float seconds = 300) {
    for (float time = 0; time < seconds && !holds() && errors.empty(); time += 1.0f / 60)
      engine->Frame(1.0f / 60);
    return holds();
  }
  // Until nothing is on its way any more.
  void Settle() {
    ASSERT_TRUE(RunUntil([this] { return manager->Idle(); })) << Errors();
  }
  std::string Errors() const { return errors.empty() ? "no error" : errors[0]; }

  static game::PlayerData& Player() { return *game::PlayerDataService::PlayerData(); }
  // Without the invitation, which the server adds with his first race and the game only reads at its start.
  static std::string Record() {
    game::PlayerData player = Player();
    player.eventPromo.clear();
    return engine::ToJson(player);
  }

  engine::TemporaryFolder folder;
  std::filesystem::path published;  // empty: what ships with the game
  int port = 0;
  std::unique_ptr<server::GameServer> server;
  std::unique_ptr<engine::Engine> engine;
  game::NetworkManager* manager = nullptr;
  game::NetworkClient* client = nullptr;
  std::optional<game::GameAnswers> answers;
};
