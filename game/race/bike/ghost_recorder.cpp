/*
 * Clears the shared recording for a new ride and sets the number of physics steps between
 * snapshots.
 */
#include "game/race/bike/ghost_recorder.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"

namespace game {

void GhostRecorder::Initialize() {
  rawData_.clear();
  rawData_.reserve(3000);  // five minutes
  // A step of 0.02 s gives 50 / 10 = 5; steps longer than the interval still give 1.
  ticksPerFrame_ = std::max(RoundToInt(1 / Time::fixedStep) / RECORDER_FPS, 1);
}

}  // namespace game
