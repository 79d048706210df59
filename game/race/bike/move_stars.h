#pragma once

#include "engine/math/numbers.h"

namespace game {

// How many stars a move earns, for the praise, the trail and whoever counts them. Gauges fill with a move and
// show all three stars from 1 on; they run a little ahead, so that the third can be reached before it is
// over.
struct MoveStars {
  static float FillOfScrub(float progress, float failLimit) {
    return 1.1f * engine::InverseLerp(failLimit, 1, progress);
  }
  static float FillOfTrick(float progress) { return 1.1f * progress; }
  static float FillOfDrift(float drift) { return 1.025f * drift; }
  static int OfLanding(float strength) { return strength < 0.6f ? 1 : strength <= 0.85f ? 2 : 3; }
};

}  // namespace game
