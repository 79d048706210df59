/*
 * Sets the camera on a circle round the bike, with its size, angle and heights supplied by virtual
 * getters, so derived views change numbers and not the method.
 */
#include "game/race/camera/camera_view_start.h"

#include "game/race/camera/game_camera.h"
#include "game/race/track/riding_triggers.h"
#include "game/race/track/track_root.h"

namespace game {

void CameraViewStart::Tick() {
  if (gameCamera.FirstFrame()) currentFov = gameCamera.InitialFov();
  Vec3 bike = gameCamera.Driver()->PositionTrack(), center = gameCamera.BikeWorldPosition();
  Vec3 look = gameCamera.ResolveSplinePoint(bike + Vec3{LookAhead(), 0, 0}, 0);
  // Flattened before it is normalized, so a slope doesn't shorten the pullback.
  Vec3 ahead = Vec3{look.x - center.x, 0, look.z - center.z}.Normalized();
  Vec3 offset = Quat::AngleAxis(TurnAngle(), Vec3::Up()) * (ahead * -Pullback());
  float height = bike.y + CamAltitude();
  LookAt({center.x + offset.x, height, center.z + offset.z}, {look.x, height - Lookdown(), look.z});
}

float CameraViewGoal::DistanceToGoal() const {
  TriggerBase* goal = TrackRoot::GoalTrigger();
  // Without a goal the distance is far beyond BlendDistance.
  if (!goal || !gameCamera.Driver()) return 1000;
  return std::max(goal->object().Position().x - gameCamera.Driver()->PositionTrack().x, 0.0f);
}

}  // namespace game
