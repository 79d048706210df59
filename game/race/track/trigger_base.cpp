/*
 * Works out where a trigger stands: its stored origin, the middle of its collider's bounds, or the
 * road under that middle.
 */
#include "game/race/track/trigger_base.h"

#include "engine/core/layers.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

namespace game {

void TriggerBase::SetWorldSpaceOrigin(Vec3 position) {
  worldSpaceOrigin = position;
  worldSpaceOriginSet = true;
}

Vec3 TriggerBase::CenterOfVolume() const {
  const auto* collider = object().Find<Collider>();
  return collider ? collider->WorldBounds().Center() : object().Position();
}

Vec3 TriggerBase::ProjectToTrack() const {
  constexpr float kAboveEverything = 500;
  Vec3 center = CenterOfVolume();
  RaycastHit hit;
  // The ray starts at height 500, so only what lies below that is found. Without a hit, the centre
  // is returned with z set to 0.
  if (Physics::Raycast({center.x, kAboveEverything, center.z}, {0, -1, 0}, Physics::kUnlimited,
                       Layers::Mask("Road|Obstacles"), &hit))
    return hit.point + Vec3{0, Physics::kContactOffset, 0};
  return {center.x, center.y, 0};
}

}  // namespace game
