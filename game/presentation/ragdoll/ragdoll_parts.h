#pragma once

#include <vector>

#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"

namespace game {

// What of a ragdoll has weight. Asleep it follows its skeleton and touches nothing.
struct RagdollParts {
  std::vector<Ref<RigidBody>> bodies;
  std::vector<Ref<Collider>> colliders;

  void Wake(Vec3 velocity);
  void Sleep();
};

}  // namespace game
