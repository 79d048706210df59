#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

// For the screens that show rewards.
// RewardAnswers answers, in garage/garage_answers.h.
struct RewardCalls {
  virtual ~RewardCalls() = default;
  virtual void RewardsComing() {}  // the balances are about to change
};

}  // namespace game
