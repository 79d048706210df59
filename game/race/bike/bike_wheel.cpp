/*
 * Keeps the flight state of a wheel and passes trigger contacts on to the track. PhysicsUpdate
 * measures the clearance and may start a flight; the contact callbacks end it. Attach must come
 * first, since PhysicsUpdate needs the radius and Body() and Joint() dereference what it finds.
 */
#include "game/race/bike/bike_wheel.h"

#include "engine/core/time.h"
#include "engine/physics/joints.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/physics_helpers.h"

namespace game {

COMPONENT(BikeWheel);
COMPONENT(Sensor);

void BikeWheel::Attach(Bike& bike) {
  bike_ = bike;
  body_ = object().Find<RigidBody>();
  joint_ = object().Find<HingeJoint>();
  radius_ = object().Find<SphereCollider>()->radius;
}

void BikeWheel::PhysicsUpdate() {
  // Without ground below, the distance is 1000, so the altitude stays above the 990 that
  // IsBelowTerrain asks for.
  altitude = PhysicsHelpers::DistanceToTerrain(object().Position(), -Vec3::Up()) - radius_;
  if (!airborne) airborne = altitude > airThreshold_TakeOff;
  if (airborne) {
    maxAltitude = std::max(maxAltitude, altitude);
    airTime += Time::fixedStep;
    groundTime = 0;
  } else {
    // A clearance under the threshold counts as rolling and is reported as 0.
    altitude = maxAltitude = airTime = 0;
    groundTime += Time::fixedStep;
  }
}

void BikeWheel::OnContactBegin(Collider& other) {
  // The bike is told before OnContactStay clears airTime and altitude, so it can still read those
  // of the flight.
  if (bike_) bike_->OnWheelLand();
  OnContactStay(other);
}

void BikeWheel::OnContactStay(Collider&) {
  airborne = false;
  airTime = altitude = 0;
}

void Sensor::OnTriggerEnter(Collider& other) {
  auto* trigger = other.object().Find<TriggerBase>();
  auto* bike = object().FindInParents<Bike>();
  if (trigger && bike) trigger->EnterTrigger(*bike);
}

void Sensor::OnTriggerExit(Collider& other) {
  auto* trigger = other.object().Find<TriggerBase>();
  auto* bike = object().FindInParents<Bike>();
  if (trigger && bike) trigger->ExitTrigger(*bike);
}

}  // namespace game
