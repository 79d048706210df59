/*
 * Moves a ball along the road from its caller's physics state, feeds a rolled object's turn to an
 * animator, and circles an object around a pivot. These helpers share no state and work
 * independently.
 */
#include "game/presentation/bike/debug_viewers.h"

#include "engine/core/time.h"
#include "game/presentation/bike/angles_resolver.h"
#include "game/race/track/spline_follower.h"

namespace game {

COMPONENT(DebugBallVisualization);
COMPONENT(DebugCharacterAnimationController);
COMPONENT(DebugRotateCamera);
COMPONENT(DebugSceneCameraFollow);

void DebugBallVisualization::UpdateVisualization(Vec3 physicsPosition, Quat physicsOrientation,
                                                 bool airborne) {
  SplineFollower::SplineReadout road;
  if (const SplineFollower* track = SplineFollower::Instance()) track->Read(physicsPosition, road);
  // Without a valid road point the ball keeps its last pose, but its material still changes below.
  if (road.Valid()) {
    object().SetActive(true);
    Quat heading;
    if (AnglesResolver::DerivateTrackSpline(physicsPosition, 0.5f, heading))
      heading = Quat::AngleAxis(-90, Vec3::Up()) * heading;
    object().SetPose({road.point.x, physicsPosition.y, road.point.z}, heading * physicsOrientation);
  }
  if (auto* ball = object().Find<MeshRenderer>())
    ball->materials = {airborne ? material_Air : material_Normal};
}

void DebugCharacterAnimationController::OnFrame() {
  // This z is a quaternion component, not an angle: a roll of 90 degrees gives about 0.707, so
  // Turn becomes about -70.7.
  if (animator && AnimatorTransform) animator->SetFloat("Turn", AnimatorTransform->Rotation().z * -100);
}

void DebugRotateCamera::OnStarted() {
  if (pivot) rod_ = object().Position() - pivot->Position();
}

void DebugRotateCamera::OnFrame() {
  if (!pivot) return;
  angle_ += turnSpeed * Time::delta;
  if (angle_ >= 360) angle_ -= 360;
  // Turns the offset measured at the start, not the current one, so rounding cannot slowly change
  // the distance.
  Vec3 rod = Quat::AngleAxis(angle_, axis) * rod_;
  object().SetPose(pivot->Position() + rod, Quat::Look(-rod));
}

}  // namespace game
