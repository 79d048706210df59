/*
 * Passes velocities and forces on to a Bullet body that is made on first use, so they can be set
 * before any physics world exists. Enabling and disabling add and remove the component there. The
 * setters for kinematic, continuous and centre of mass store the field first and then notify the
 * world, if there is one; an unchanged value returns early and spares it the work.
 */
#include "engine/physics/rigid_body.h"

#include "engine/core/object.h"
#include "engine/physics/rigid_body_parts.h"

namespace engine {

COMPONENT(RigidBody);

RigidBody::RigidBody() = default;
// Defined here, where Parts is complete, because the unique_ptr must be able to delete it.
RigidBody::~RigidBody() = default;

// Bodies that are not simulated yet, or not now, have one too: they keep the velocities set on them.
btRigidBody& RigidBody::Body() const {
  if (!parts_) {
    // One shape shared by these bodies; Bullet keeps just the pointer, so it has to outlive them.
    static btEmptyShape nothing;
    const_cast<RigidBody*>(this)->parts_ = std::make_unique<Parts>();
    parts_->body =
        std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(mass, nullptr, &nothing));
  }
  return *parts_->body;
}

void RigidBody::OnEnabled() {
  // Creates parts_ before the world gets this component.
  Body();
  if (PhysicsWorld* world = PhysicsWorld::Get()) world->Add(*this);
}

void RigidBody::OnDisabled() {
  if (PhysicsWorld* world = PhysicsWorld::Get()) world->Remove(*this);
}

Vec3 RigidBody::Velocity() const { return FromBullet(Body().getLinearVelocity()); }
void RigidBody::SetVelocity(Vec3 velocity) { Body().setLinearVelocity(ToBullet(velocity)); }
Vec3 RigidBody::AngularVelocity() const { return FromBullet(Body().getAngularVelocity()); }
void RigidBody::SetAngularVelocity(Vec3 velocity) { Body().setAngularVelocity(ToBullet(velocity)); }

void RigidBody::AddForce(Vec3 force) { Body().applyCentralForce(ToBullet(force)); }
void RigidBody::AddTorque(Vec3 torque) { Body().applyTorque(ToBullet(torque)); }

void RigidBody::SetKinematic(bool kinematic) {
  if (isKinematic == kinematic) return;
  isKinematic = kinematic;
  if (PhysicsWorld* world = PhysicsWorld::Get()) world->ApplyKind(*this);
}

void RigidBody::SetContinuous(bool on) {
  if (continuous == on) return;
  continuous = on;
  if (PhysicsWorld* world = PhysicsWorld::Get()) world->ApplyKind(*this);
}

void RigidBody::SetCenterOfMass(Vec3 local) {
  if (centerOfMass == local) return;
  centerOfMass = local;
  if (PhysicsWorld* world = PhysicsWorld::Get()) world->Changed(*this);
}

// The offset turns with the object but ignores its scale: (0, 1, 0) on an object at (5, 0, 0),
// turned 180 degrees about z, gives (5, -1, 0).
Vec3 RigidBody::WorldCenterOfMass() const { return object().Position() + object().Rotation() * centerOfMass; }

}  // namespace engine
