#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

// What the way to a menu ends.
// RaceAnswers answers, in race/race_answers.h.
struct RaceCalls {
  virtual ~RaceCalls() = default;
  virtual void Leave() {}
};

}  // namespace game
