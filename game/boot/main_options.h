#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/engine.h"
#include "game/boot/local_server.h"

namespace game {

// What the command line asks for.
struct MainOptions {
  engine::EngineOptions engine;
  std::string server;  // address of a running game server; empty: start a local one
  LocalServer::Options localServer;
  bool help = false;
  float exitAfter = 0;  // seconds; 0: never
  std::string deepLink;
  int notification = -1;   // id of the stored one that was tapped
  std::string screenshot;  // file that gets the last picture before exitAfter
};

extern const char* const kUsage;

// Unknown or incomplete options give an error in one line.
std::optional<MainOptions> ReadOptions(const std::vector<std::string>& arguments, std::string& error);

}  // namespace game
