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
  Server() { Start(); }
  ~Server() { Stop(); }

  void Start();  // unless it runs; throws when it can't
  void Stop();
  void Restart();

  std::string Address() const;
  const std::filesystem::path& Folder() const { return folder_.path(); }

 private:
  struct State {
    int process = 0;
    int port = 0;
  };
  // True when it has ended, or does within that time.
  bool Ends(int milliseconds) const;

  engine::TemporaryFolder folder_;
  Shared<State> state_;
};

}  // namespace journeys
