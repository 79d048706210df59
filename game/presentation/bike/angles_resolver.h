#pragma once

#include "engine/math/vector.h"

namespace game {

// Which way the track leads, seen from above.
struct AnglesResolver {
  // From the road `derivateAmount` metres around a place in track space. False, and no turn, without a road.
  static bool DerivateTrackSpline(Vec3 physicsPosition, float derivateAmount, Quat& rotation);
};

}  // namespace game
