#pragma once

#include "engine/core/component.h"
#include "engine/core/object.h"
#include "game/presentation/ragdoll/ragdoll_parts.h"

namespace game {

// A rider's skeleton that can fall: limbs with weight, tied together at the joints. It sleeps until it is
// launched.
class RagdollRider : public Component {
 public:
  FIELDS(RagdollRider, relativeLaunchForce_Torso, relativeLaunchForce_Arms)
  float relativeLaunchForce_Torso = 0.3f, relativeLaunchForce_Arms = 0.6f;

  void Launch(Vec3 bikeVelocity);
  void Sleep() { parts_.Sleep(); }

  void OnCreated() override;

 private:
  void MakeBody(std::string_view bone, std::string_view end, std::string_view joinedTo, float radius,
                float mass, float swing);
  RigidBody* BodyOf(std::string_view bone) const;

  RagdollParts parts_;
};

}  // namespace game
