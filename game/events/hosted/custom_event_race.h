#pragma once

#include "game/data/custom_event.h"

namespace game {

// From an event that a player hosts into its race.
struct CustomEventRace {
  static void Enter(const CustomEventDataWrapper& event);
};

}  // namespace game
