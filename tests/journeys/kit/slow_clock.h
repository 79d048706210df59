#pragma once

#include <utility>

#include "game/backend/requests/network_manager.h"

namespace journeys {

// While it lives, the game doesn't hear what time it is on the server, so it can still be refused what it
// believes to be on. Any answer afterwards tells it.
class SlowClock {
 public:
  SlowClock() : teller_(std::exchange(game::NetworkManager::Instance()->TimeStampHandler, nullptr)) {}
  ~SlowClock() { game::NetworkManager::Instance()->TimeStampHandler = teller_; }
  SlowClock(const SlowClock&) = delete;
  SlowClock& operator=(const SlowClock&) = delete;

 private:
  game::IServerTimeStampHandler* teller_;
};

}  // namespace journeys
