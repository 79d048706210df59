/*
 * Blends two camera outputs part by part, and turns two points into a stored position and
 * rotation.
 */
#include "game/race/camera/camera_view_base.h"

#include <cmath>

namespace game {

CameraViewBase::CameraOutput CameraViewBase::BlendOutputs(const CameraOutput& a, const CameraOutput& b,
                                                          float t) {
  return {Lerp(a.position, b.position, t), Slerp(a.rotation, b.rotation, t), Lerp(a.fov, b.fov, t)};
}

bool CameraViewBase::LookAt(Vec3 from, Vec3 to, Vec3 up) {
  // One infinite or NaN coordinate spoils the whole sum, so a single test covers all six.
  if (!std::isfinite(from.x + from.y + from.z + to.x + to.y + to.z)) return false;
  position_ = from;
  rotation_ = Quat::Look(to - from, up);
  return true;
}

}  // namespace game
