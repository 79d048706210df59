/*
 * Replaces the collision masks of four layers, found by name; Sensor and Triggers list each other,
 * while the other two rows name only their own side.
 */
#include "game/race/bike/race_layers.h"

#include "engine/core/layers.h"
#include "engine/physics/physics.h"

namespace game {

void SetRaceCollisions() {
  auto only = [](std::string_view layer, std::string_view others) {
    Physics::SetCollisionMask(Layers::Find(layer), Layers::Mask(others));
  };
  only("Bike", "Road|Obstacles");
  only("Ragdoll", "RoadWorldSpace|Terrain|Default");
  only("Sensor", "Triggers|SurfaceMaterialOverrides|Water");
  only("Triggers", "Sensor");
}

}  // namespace game
