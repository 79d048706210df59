#pragma once

#include <algorithm>

#include "engine/render/camera.h"
#include "game/race/track/spline_follower.h"

namespace game {

// Puts a camera behind a rider who isn't there, at track x: much as a race does. `turn` swings it to the
// right.
inline void LookAlongTrack(Camera& camera, float x, float height = 2.2f, float turn = 0) {
  SplineFollower::SplineReadout behind, here, ahead;
  const SplineFollower& track = *SplineFollower::Instance();
  track.Read({x - 4.5f, 0, 0}, behind);
  track.Read({x, 0, 0}, here);
  track.Read({x + 3.6f * height, 0, 0}, ahead);
  Vec3 eye = behind.point, target = ahead.point + Vec3{0, 0.4f, 0};
  eye.y = std::max(behind.point.y, here.point.y) + height;
  camera.fieldOfView = 73;  // the chase camera's on the throttle
  camera.nearPlane = 0.5f;
  camera.farPlane = 1200;
  camera.object().SetPose(eye, Quat::Euler(0, turn, 0) * Quat::Look(target - eye));
}

}  // namespace game
