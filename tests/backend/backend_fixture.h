#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <thread>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "game/backend/game_answers.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/requests/network_client.h"
#include "game/backend/requests/network_manager.h"
#include "game/data/data_context.h"
#include "tests/backend/noted_errors.h"
#include "tests/backend/scripted_server.h"

// The running backend of the game without its screens, against a scripted server.
class Backend : public testing::Test, protected NotedErrors {
 protected:
  Backend() {
    game::DataContext::Current() = {};
    answers.emplace();
    game::NetworkClient::SERVER_ADDRESS = server.Address();
    engine::Object& object = engine::Object::Make("Network");
    manager = &object.Add<game::NetworkManager>();
    client = &object.Add<game::NetworkClient>();
    game::NetworkManager::NetworkTimeout = 100;  // a busy machine is no reason to ask again
    game::AuthenticationService::InitConnectivity();
  }

  // Frames until it holds, at most this long in game time.
  bool RunUntil(const std::function<bool()>& holds, float seconds = 60) {
    for (float time = 0; time < seconds && !holds(); time += 1.0f / 60) {
      engine.Frame(1.0f / 60);
      std::this_thread::sleep_for(std::chrono::microseconds(300));  // others need time of the real kind
    }
    return holds();
  }

  // Until every request has its answer, and whoever waited has gone on and asks no more; returns what was
  // asked.
  std::vector<std::string> Settle() {
    int quietFrames = 0;
    EXPECT_TRUE(RunUntil([&] { return (quietFrames = manager->Idle() ? quietFrames + 1 : 0) > 3; }));
    std::vector<std::string> targets;
    for (const ScriptedServer::Seen& seen : server.TakeSeen()) targets.push_back(seen.target);
    return targets;
  }

  ScriptedServer server;
  engine::Engine engine{{.headless = true, .content = CONTENT_DIR}};
  game::NetworkManager* manager = nullptr;
  game::NetworkClient* client = nullptr;
  std::optional<game::GameAnswers> answers;
};
