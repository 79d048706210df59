/*
 * Holds the Bullet body behind a RigidBody, with its shapes and build state.
 */
#pragma once

#include <vector>

#include "engine/physics/bullet.h"
#include "engine/physics/physics_world.h"
#include "engine/physics/rigid_body.h"

namespace engine {

struct RigidBody::Parts {
  PhysicsThing thing;
  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  // Declared after the shapes, so it is destroyed before them.
  std::unique_ptr<btRigidBody> body;
  Vec3 centerOfMass;  // as built
  btVector3 inertia{1, 1, 1};
  uint32_t poseVersion = 0;
  bool simulated = false;  // stands in the world
};

}  // namespace engine
