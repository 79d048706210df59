#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

// What the race tells the live race that it belongs to.
struct LiveRaceCalls {
  virtual ~LiveRaceCalls() = default;
  virtual void Quit() {}  // the player leaves before the end
};

}  // namespace game
