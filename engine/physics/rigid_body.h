#pragma once

#include <memory>

#include "engine/core/component.h"

class btRigidBody;

namespace engine {

class PhysicsWorld;

// Lets an object move by forces. Its shape is made of the colliders on the object and below it. Moving the
// object from outside puts the body there. Forces act over the coming physics step; velocities are metres and
// radians a second in world space.
class RigidBody : public Component {
 public:
  FIELDS(RigidBody, mass, drag, angularDrag, useGravity, isKinematic, continuous, centerOfMass, inertia,
         lockPosition, lockRotation)
  float mass = 1;
  float drag = 0;  // share of the velocity lost a second
  float angularDrag = 0.05f;
  bool useGravity = true;
  bool isKinematic = false;  // moved by the game only; change it by SetKinematic
  bool continuous = false;   // no tunnelling through thin things at high speed; change it by SetContinuous
  Vec3 centerOfMass;         // local; change it by SetCenterOfMass
  Vec3 inertia;              // about the local axes; zero: from the colliders
  Vec3 lockPosition;         // 1 forbids moving along that world axis
  Vec3 lockRotation;         // 1 forbids turning about it

  RigidBody();
  ~RigidBody() override;

  Vec3 Velocity() const;
  void SetVelocity(Vec3 velocity);
  Vec3 AngularVelocity() const;
  void SetAngularVelocity(Vec3 velocity);

  void AddForce(Vec3 force);  // at the centre of mass
  void AddTorque(Vec3 torque);

  void SetKinematic(bool kinematic);
  void SetContinuous(bool continuous);
  void SetCenterOfMass(Vec3 local);
  Vec3 WorldCenterOfMass() const;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class PhysicsWorld;
  struct Parts;
  btRigidBody& Body() const;

  std::unique_ptr<Parts> parts_;
};

}  // namespace engine
