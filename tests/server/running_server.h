#pragma once

#include <gtest/gtest.h>

#include <atomic>
#include <memory>
#include <thread>

#include "engine/core/resources.h"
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
    client.clock = &now;
    client.Login();
    return client;
  }

  // The next start of the game that has this token.
  PlayerClient Returning(const std::string& refreshToken) {
    PlayerClient client(server->port());
    client.clock = &now;
    client.refreshToken = refreshToken;
    client.Refresh();
    return client;
  }

  // The files in which the words stand, of all that the server keeps.
  std::string FilesWith(const std::string& words) const {
    std::string found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(options.data))
      if (entry.is_regular_file() &&
          engine::ReadFile(entry.path()).value_or("").find(words) != std::string::npos)
        found += entry.path().filename().string() + " ";
    return found;
  }

  // Until the server has done what it leaves for when nobody calls.
  void AwaitAQuietMoment() const {
    while (std::filesystem::file_size(options.data / "players.sqlite-wal") > 0)
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }

  engine::TemporaryFolder folder;
  std::atomic<int64_t> now = 1'800'000'000;
  server::ServerOptions options{
      .data = folder / "data", .content = CONTENT_DIR, .clock = [this] { return now.load(); }};
  std::unique_ptr<server::GameServer> server;
};
