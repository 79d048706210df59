#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

// What the race tells the live race that it belongs to.
// LiveRaceAnswers answers, in live/live_race_answers.h.
struct LiveRaceCalls {
  virtual ~LiveRaceCalls() = default;
  virtual void Quit() {}  // the player leaves before the end
};

}  // namespace game
