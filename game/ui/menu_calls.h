#pragma once

#include "game/foundation/upstairs.h"

namespace game {

// What pages need of the main menu around them.
struct MenuCalls {
  virtual ~MenuCalls() = default;
  // The player has changed bikes or clothes.
  virtual void ShowRider() {}
};

}  // namespace game
