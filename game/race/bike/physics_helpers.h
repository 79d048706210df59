#pragma once

#include "engine/math/vector.h"

namespace game {

// What the bike knows of the ground in track space: everything on the layers "Road" and "Obstacles".
struct PhysicsHelpers {
  static constexpr float RAY_MAX_DISTANCE = 1000;  // also the distance where there is no ground

  // From the point straight along `direction`; against it, as a negative distance, when asked to look there
  // too.
  static float DistanceToTerrain(Vec3 point, Vec3 direction, bool scanOppositeDirection = false);
  // The first ground on a way of `length` metres.
  static bool Hit(Vec3 from, Vec3 direction, float length, Vec3& point, Vec3& normal);
  // Direction of the road below the point, or (0, 0, 1) beside a gap.
  static Vec3 ScanTerrainForward(Vec3 point, float scanWidth);
  // Degrees from `forward` to `direction`, positive towards `up`.
  static float ResolveAngle(Vec2 direction, Vec2 forward, Vec2 up);

  // Nothing calls these two.
  static bool IsUnitLength(auto vector) {
    return Dot(vector, vector) > 0.9801f && Dot(vector, vector) < 1.01f;
  }
  static Quat DirectionToQuat(Vec3 direction) { return Quat::Look(direction); }
};

}  // namespace game
