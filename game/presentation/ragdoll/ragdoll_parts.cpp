/*
 * Switches a ragdoll's bodies and colliders between simulated and kinematic, always as a whole.
 */
#include "game/presentation/ragdoll/ragdoll_parts.h"

namespace game {

void RagdollParts::Wake(Vec3 velocity) {
  for (const Ref<Collider>& collider : colliders) collider->SetEnabled(true);
  for (const Ref<RigidBody>& body : bodies) {
    body->SetKinematic(false);
    body->SetContinuous(true);
    // One velocity for all bodies and no spin: the parts set off together, and nothing is left
    // from an earlier fall.
    body->SetVelocity(velocity);
    body->SetAngularVelocity({});
  }
}

void RagdollParts::Sleep() {
  for (const Ref<RigidBody>& body : bodies) {
    body->SetKinematic(true);
    body->SetContinuous(false);
  }
  for (const Ref<Collider>& collider : colliders) collider->SetEnabled(false);
}

}  // namespace game
