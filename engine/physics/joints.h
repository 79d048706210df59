#pragma once

#include <memory>

#include "engine/core/component.h"

class btTypedConstraint;

namespace engine {

class PhysicsWorld;
class RigidBody;

// Ties the body on its object to `connectedBody`, or to the world when there is none.
class Joint : public Component {
 public:
  FIELDS(Joint, connectedBody, anchor, axis)
  Ref<RigidBody> connectedBody;
  Vec3 anchor;  // in the own body's object
  Vec3 axis{0, 0, 1};

  Joint();
  ~Joint() override;
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  friend class PhysicsWorld;
  virtual std::unique_ptr<btTypedConstraint> Make(RigidBody& own, RigidBody* other) const = 0;
  virtual void Apply() const {}  // settings to the new constraint
  std::unique_ptr<btTypedConstraint> constraint_;
};

// Turns freely about its axis, or by a motor.
class HingeJoint : public Joint {
 public:
  FIELDS_OF(HingeJoint, Joint, useMotor, motorSpeed, motorTorque)
  bool useMotor = false;
  float motorSpeed = 0;   // degrees a second about the axis that the motor aims at
  float motorTorque = 0;  // the most it may use

  void SetMotor(bool on, float speed, float torque);
  void SetMotor(bool on);

 protected:
  std::unique_ptr<btTypedConstraint> Make(RigidBody& own, RigidBody* other) const override;
  void Apply() const override;
};

// A shoulder or a hip: swings in a cone and twists about its axis within limits (degrees).
class CharacterJoint : public Joint {
 public:
  FIELDS_OF(CharacterJoint, Joint, swing1, swing2, twist)
  float swing1 = 40, swing2 = 40, twist = 20;

 protected:
  std::unique_ptr<btTypedConstraint> Make(RigidBody& own, RigidBody* other) const override;
};

}  // namespace engine
