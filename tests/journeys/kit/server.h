#pragma once

#include <filesystem>
#include <string>

#include "engine/core/temporary_folder.h"
#include "tests/journeys/kit/shared.h"

namespace journeys {

// The real game server of one journey, with the developer's requests. It keeps its address and its players
// when it is stopped and started, by the test or from inside a game.
class Server {
 public:
  Server();
  ~Server();

  void Start() { Order(kStart); }  // unless it runs; throws when it can't
  void Stop() { Order(kStop); }
  void Restart();

  std::string Address() const;
  const std::filesystem::path& Folder() const { return folder_.path(); }

 private:
  static constexpr char kStart = '+', kStop = '-', kEnd = '.';
  void Order(char order);
  // The server's parent, in a process of its own: a game that has restarted the server may end before it.
  [[noreturn]] void Keep(int line);

  engine::TemporaryFolder folder_;
  Shared<int> port_;
  int keeper_ = 0, lineToKeeper_ = -1;
};

}  // namespace journeys
