#include "engine/physics/joints.h"

#include "engine/core/object.h"
#include "engine/physics/rigid_body_parts.h"

namespace engine {

COMPONENT(HingeJoint);
COMPONENT(CharacterJoint);

Joint::Joint() = default;
Joint::~Joint() = default;

void Joint::OnEnabled() {
  if (PhysicsWorld* world = PhysicsWorld::Get()) world->Add(*this);
}

void Joint::OnDisabled() {
  if (PhysicsWorld* world = PhysicsWorld::Get()) world->Remove(*this);
}

namespace {

// The joint's frame as seen from a body: its z (or x) along the axis, its origin at the anchor.
btTransform FrameIn(const RigidBody& body, Vec3 worldPoint, Quat worldTurn) {
  Quat back = body.object().Rotation().Inverse();
  return ToBullet(back * (worldPoint - body.WorldCenterOfMass()), back * worldTurn);
}

}  // namespace

std::unique_ptr<btTypedConstraint> HingeJoint::Make(RigidBody& own, RigidBody* other) const {
  Vec3 point = object().ToWorld(anchor);
  Quat turn = object().Rotation() * Quat::FromTo(Vec3::Forward(), axis);
  btTransform ownFrame = FrameIn(own, point, turn);
  std::unique_ptr<btHingeConstraint> hinge;
  if (other) {
    hinge = std::make_unique<btHingeConstraint>(*PhysicsWorld::BodyOf(*other), *PhysicsWorld::BodyOf(own),
                                                FrameIn(*other, point, turn), ownFrame);
  } else {
    hinge = std::make_unique<btHingeConstraint>(*PhysicsWorld::BodyOf(own), ownFrame);
  }
  return hinge;
}

void HingeJoint::SetMotor(bool on, float speed, float torque) {
  useMotor = on;
  motorSpeed = speed;
  motorTorque = torque;
  Apply();
}

void HingeJoint::SetMotor(bool on) { SetMotor(on, motorSpeed, motorTorque); }

void HingeJoint::Apply() const {
  if (!constraint_) return;
  // The library turns the first body against the second, so the other way, and takes the impulse of one step.
  static_cast<btHingeConstraint&>(*constraint_)
      .enableAngularMotor(useMotor, -motorSpeed * kRadians, motorTorque * Time::fixedStep);
}

std::unique_ptr<btTypedConstraint> CharacterJoint::Make(RigidBody& own, RigidBody* other) const {
  Vec3 point = object().ToWorld(anchor);
  Quat turn = object().Rotation() * Quat::FromTo(Vec3::Right(), axis);  // the cone's axis is x
  btTransform ownFrame = FrameIn(own, point, turn);
  std::unique_ptr<btConeTwistConstraint> joint;
  if (other) {
    joint = std::make_unique<btConeTwistConstraint>(*PhysicsWorld::BodyOf(own), *PhysicsWorld::BodyOf(*other),
                                                    ownFrame, FrameIn(*other, point, turn));
  } else {
    joint = std::make_unique<btConeTwistConstraint>(*PhysicsWorld::BodyOf(own), ownFrame);
  }
  joint->setLimit(swing1 * kRadians, swing2 * kRadians, twist * kRadians);
  return joint;
}

}  // namespace engine
