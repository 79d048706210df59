#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

// For the screens that show rewards.
struct RewardCalls {
  virtual ~RewardCalls() = default;
  virtual void RewardsComing() {}  // the balances are about to change
};

}  // namespace game
