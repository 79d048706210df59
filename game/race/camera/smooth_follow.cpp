/*
 * Pulls its object towards a target with a smoothing time for each axis, then turns it by a
 * smoothed share of the angle between them.
 */
#include "game/race/camera/smooth_follow.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"

namespace game {

COMPONENT(SmoothFollow);

void SmoothFollow::OnFrame() {
  constexpr float kTurnTime = 0.05f;  // seconds
  if (!target) return;
  Vec3 from = object().Position(), to = target->Position();
  Vec3 smoothed{SmoothDamp(from.x, to.x, velocity_.x, smooth.x, Time::delta),
                SmoothDamp(from.y, to.y, velocity_.y, smooth.y, Time::delta),
                SmoothDamp(from.z, to.z, velocity_.z, smooth.z, Time::delta)};
  object().SetPosition(smoothed + offset);

  float angle = Angle(object().Rotation(), target->Rotation());
  if (angle <= 0) return;
  float left = SmoothDampAngle(angle, 0, angularVelocity_, kTurnTime, Time::delta);
  // With 10 degrees between them and 8 left after smoothing, it turns 1 - 0.8 = 0.2 of the way.
  object().SetRotation(Slerp(object().Rotation(), target->Rotation(), 1 - left / angle));
}

}  // namespace game
