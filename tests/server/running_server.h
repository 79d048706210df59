#pragma once

#include <gtest/gtest.h>

#include <atomic>
#include <memory>

#include "engine/core/temporary_folder.h"
#include "server/http/game_server.h"
#include "tests/server/player_client.h"

// A server in the test's own process, with a clock that stands still. Change `options`, then Start.
class RunningServer : public testing::Test {
 protected:
  void Start() {
    server.reset();
    server = std::make_unique<server::GameServer>(options);
  }

  PlayerClient NewPlayer() {
    if (!server) Start();
    PlayerClient client(server->port());
    client.Login();
    return client;
  }

  // The next start of the game that has this token.
  PlayerClient Returning(const std::string& refreshToken) {
    PlayerClient client(server->port());
    client.refreshToken = refreshToken;
    client.Refresh();
    return client;
  }

  engine::TemporaryFolder folder;
  std::atomic<int64_t> now = 1'800'000'000;
  server::ServerOptions options{
      .data = folder / "data", .content = CONTENT_DIR, .clock = [this] { return now.load(); }};
  std::unique_ptr<server::GameServer> server;
};
