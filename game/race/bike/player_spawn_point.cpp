/*
 * Converts a start in the visible world into track space, where x is the distance ridden and z is
 * 0. It walks the spline up to the point nearest the start, adds up the lengths, and then drops
 * the result onto the road.
 */
#include "game/race/bike/player_spawn_point.h"

#include "engine/core/layers.h"
#include "engine/physics/physics.h"
#include "game/race/track/track_root.h"

namespace game {

COMPONENT(PlayerSpawnPoint);

void PlayerSpawnPoint::OnCreated() {
  Only::OnCreated();
  if (proxy) proxy->SetActive(false);
}

Vec3 PlayerSpawnPoint::StartPositionFor(const Object* spawn) {
  const TrackRootSpline* track = TrackRoot::TrackSpline();
  if (!spawn || !track) return {};
  float t = track->GetNearestPointOnSpline(spawn->Position(), 100);
  // About 50 samples a metre, at least 100: half of a 400 m track takes 10000 steps.
  int steps = static_cast<int>(std::max(t * track->CalculateSplineDistance() * 50, 100.0f));
  Vec3 last = track->GetPoint(0);
  float x = last.x;
  for (int i = 1; i <= steps; ++i) {
    Vec3 point = track->GetPoint(t * static_cast<float>(i) / static_cast<float>(steps));
    // Height is left out, so a slope counts only by its horizontal length.
    x += Vec2{point.x - last.x, point.z - last.z}.Length();
    last = point;
  }
  Vec3 start{x, spawn->Position().y, 0};
  RaycastHit hit;
  // The ray starts 200 m up to find the road even if the marker lies below it; on a miss the
  // marker's height stays.
  if (Physics::Raycast(start + Vec3{0, 200, 0}, -Vec3::Up(), Physics::kUnlimited,
                       Layers::Mask("Road|Obstacles"), &hit))
    start = hit.point - Vec3{0, 0.05f, 0};
  return start;
}

}  // namespace game
