#pragma once

#include "engine/core/object.h"
#include "engine/physics/collider.h"

namespace engine {
class HingeJoint;
class RigidBody;
}  // namespace engine

namespace game {

class Bike;

// A wheel of the simulated bike: knows whether it rolls or flies, how high and for how long. A look at the
// ground starts a flight; only touching something ends it.
class BikeWheel : public Component, public ContactListener {
 public:
  FIELDS(BikeWheel, airThreshold_TakeOff)
  float airThreshold_TakeOff = 0.1f;  // metres of clearance

  bool airborne = false;
  float altitude = 0;     // clearance in metres, 0 on the ground
  float maxAltitude = 0;  // of this flight
  float airTime = 0, groundTime = 0;

  void Attach(Bike& bike);
  void PhysicsUpdate();

  RigidBody& Body() const { return *body_; }
  HingeJoint& Joint() const { return *joint_; }
  float Radius() const { return radius_; }
  // Sunk through the road: there is no ground below.
  bool IsBelowTerrain() const { return altitude > 990; }

  void OnContactBegin(Collider& other) override;
  void OnContactStay(Collider& other) override;

 private:
  Ref<Bike> bike_;
  Ref<RigidBody> body_;
  Ref<HingeJoint> joint_;
  float radius_ = 0;
};

// On the bike's trigger collider: tells the triggers of the track that the bike is there.
class Sensor : public Component, public TriggerListener {
 public:
  FIELDS(Sensor)
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
};

}  // namespace game
