/*
 * Answers questions about the ground by casting rays at the road and obstacle layers, and measures
 * signed angles. A miss is an ordinary result: a distance of 1000, false, or a fixed direction.
 */
#include "game/race/bike/physics_helpers.h"

#include "engine/core/layers.h"
#include "engine/math/angles.h"
#include "engine/physics/physics.h"

namespace game {
namespace {

// The layer names are looked up once, at the first call.
uint32_t GroundMask() {
  static const uint32_t mask = Layers::Mask("Road|Obstacles");
  return mask;
}

}  // namespace

float PhysicsHelpers::DistanceToTerrain(Vec3 point, Vec3 direction, bool scanOppositeDirection) {
  RaycastHit hit;
  if (Physics::Raycast(point, direction, RAY_MAX_DISTANCE, GroundMask(), &hit)) return hit.distance;
  // Asked only after the first ray missed, so ground ahead wins even if ground behind is nearer.
  if (scanOppositeDirection && Physics::Raycast(point, -direction, RAY_MAX_DISTANCE, GroundMask(), &hit))
    return -hit.distance;
  return RAY_MAX_DISTANCE;
}

bool PhysicsHelpers::Hit(Vec3 from, Vec3 direction, float length, Vec3& point, Vec3& normal) {
  // On a miss, point and normal keep what the caller had in them.
  RaycastHit hit;
  if (!Physics::Raycast(from, direction, length, GroundMask(), &hit)) return false;
  point = hit.point;
  normal = hit.normal;
  return true;
}

Vec3 PhysicsHelpers::ScanTerrainForward(Vec3 point, float scanWidth) {
  RaycastHit behind, ahead;
  // Starting 100 m up, the rays reach 900 m below the point.
  Vec3 above = point + Vec3{0, 100, 0}, half{scanWidth / 2, 0, 0};
  if (Physics::Raycast(above - half, -Vec3::Up(), RAY_MAX_DISTANCE, GroundMask(), &behind) &&
      Physics::Raycast(above + half, -Vec3::Up(), RAY_MAX_DISTANCE, GroundMask(), &ahead)) {
    Vec3 along = ahead.point - behind.point;
    // Hits less than 0.1 m apart give no reliable direction.
    if (along.LengthSquared() >= 0.01f) return along.Normalized();
  }
  return Vec3::Forward();
}

float PhysicsHelpers::ResolveAngle(Vec2 direction, Vec2 forward, Vec2 up) {
  float length = direction.Length();
  if (length < 0.1f) return 0;
  direction = direction / length;
  // Rounding can push the product just past 1, where the arc cosine is not defined.
  float angle = ArcCosine(std::clamp(Dot(forward, direction), -1.0f, 1.0f)) * kDegrees;
  if (angle < 0.01f) return 0;
  // With forward (1, 0) and up (0, 1), a direction of (0, -2) gives -90.
  return Dot(up, direction) > 0 ? angle : -angle;
}

}  // namespace game
