/*
 * Turns throttle, brake and air control into forces, torques and motor settings on the body and
 * the two wheels. SoftTerrain and HillClimb leave what they find in fields, and EngineOutput
 * multiplies it with revs, slope and corner state into the factor that scales Throttle's push.
 * ApplyBrakeForce can park a slow bike by making it kinematic, and Throttle undoes that before it
 * pushes. AirPhysics keeps the flight's time, height and apex flag; Stabilize reads that flag when
 * it picks between turning the rig and a righting torque.
 */
#include "engine/math/angles.h"
#include "engine/physics/joints.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_wheel.h"
#include "game/race/bike/physics_helpers.h"

// Throttle and brake on the ground, control in the air, and what keeps the bike upright.
namespace game {
namespace {

constexpr float kStandstill = Bike::STANDSTILL_THRESHOLD / 3.6f;  // m/s
// A cosine can be compared with the x of the road's direction directly: the steeper the road, the
// smaller x, so a value below this is past the threshold.
const float kRollbackSlope = std::cos(Bike::ROLLBACK_HILL_THRESHOLD * kRadians);

}  // namespace

// Share of the engine's power that reaches the road now.
float Bike::EngineOutput() const {
  float revs = accelerationCurve.Evaluate(Clamp01(engineRevsTimer_ / accelerationTime));
  // This is 1 with the nose along the road and shrinks as the nose leaves that line, so a wheelie
  // costs power.
  float slope = Dot(Nose(), mapForward_);
  float soft = inSoftTerrain_ ? 1 - softTerrainEnginePowerLoss : 1;
  float hill = 1 - currentHillClimbEnginePowerLoss_;
  float corner = 1, approach = 1;
  if (InCorner()) {
    // A lesson without slides has no boost to lose, and nobody has done wrong there.
    if (!corner_.cornerBoostable && host_->AllowCornering()) {
      corner = Clamp01(1 - cornerEnginePowerLossAfterPenalty);
    } else if (!cornerApexReached_) {
      corner = Clamp01(1 - cornerEnginePowerLoss);
    }
    const TrackFeature* feature = TrackRoot::FindTrackFeature(BodyPosition());
    bool uphill = feature && feature->type == TrackFeature::Type::Uphill;
    float progress = 2 * corner_.cornerProgress;
    // Power is held back until the apex, and more so at speed: at progress 0.25 the square is
    // 0.25, so full relative speed leaves a factor of 0.25 and half of it 0.625. At progress 0.5
    // nothing is lost.
    if (!uphill && !cornerApexReached_) approach = 1 + (progress * progress - 1) * Clamp01(RelativeSpeed());
  }
  // The floor leaves 3% of the power even where the product is zero or negative, so the throttle
  // still has some effect.
  return std::max(approach * revs * slope * soft * hill * corner, 0.03f);
}

void Bike::Throttle() {
  SetKinematic(false);
  float output = EngineOutput();
  if (Speed() < maxSpeed) {
    if (!rearWheel->airborne) bikeBody->AddForce(mapForward_ * (enginePower * output));
  } else if (rearWheel->airborne) {
    bikeBody->AddTorque({0, 0, bodyTorqueOnAccelerate});
  }
  bikeBody->AddTorque({0, 0, bodyTorqueOnAccelerate});
  frontWheel->Joint().SetMotor(false);
  rearWheel->Joint().SetMotor(true, 2000, enginePower * 5 * output);
}

void Bike::ApplyBrakeForce() {
  bool holdFront = false;
  if (state_ != State::Finished) {
    if (mapForward_.y > 0 && mapForward_.x < kRollbackSlope) {  // too steep to stand: it rolls back
      frontWheel->Joint().SetMotor(false);
      rearWheel->Joint().SetMotor(false);
      return;
    }
    // Almost at rest on a descent (under 1 m/s), the front wheel is braked too, and a small push
    // back up the road counters the slope.
    if (mapForward_.y < 0 && bikeBody->Velocity().LengthSquared() < 1) {
      bikeBody->AddForce(mapForward_ * -5);
      holdFront = true;
    }
  }
  rearWheel->Joint().SetMotor(true, 0, 50);
  frontWheel->Joint().SetMotor(holdFront, 0, 50);
  bool stands = !frontWheel->airborne && !rearWheel->airborne &&
                bikeBody->Velocity().LengthSquared() < kStandstill * kStandstill;
  if (stands && !bikeBody->isKinematic) {  // parked until the next throttle
    SetSystemVelocity({});
    SetKinematic(true);
  }
}

void Bike::PressWheelsDown(float force) {
  frontWheel->Body().AddForce({0, -2 * force, 0});
  rearWheel->Body().AddForce({0, -force, 0});
}

float Bike::AirControlResponse(float heldFor) const {
  // A response time near zero means full response at once, and returning here also avoids a
  // division by zero.
  if (airControlResponseTime <= 0.01f) return 1;
  return airControlResponseCurve.Evaluate(Clamp01(heldFor / airControlResponseTime));
}

void Bike::AirPhysics() {
  // This runs once per flight: the flag set here stays until OnWheelLand clears it. From 0.99 up
  // the spin is left as it was.
  if (!airPositionCorrected_) {
    if (jumpConserveAngularMomentum < 0.99f) MultiplyTorque(jumpConserveAngularMomentum, false);
    airPositionCorrected_ = true;
  }
  if (bikeBody->Velocity().y < 0) jumpApexReached_ = true;

  airControlEngaged_ = ControlDown();
  if (airControlEngaged_) {
    // The timer grows while the control is held and drops to zero on release, so a new press
    // starts the response curve from its beginning.
    float response = AirControlResponse(controlAirTimer_);
    if (Altitude() > 0.1f) {
      PressWheelsDown(Lerp(airControlDownforceMin, airControlDownforceMax, response));
      float brake = ScrubEngaged() ? brakeForceScrub : brakeForceAir;
      if (brakeForceAir > 0.1f && bikeBody->Velocity().x > MIN_AIRSPEED_X) bikeBody->AddForce({-brake, 0, 0});
    }
    if (Nose().y > 0) bikeBody->AddTorque({0, 0, response * bodyTorqueAirControlled});
    controlAirTimer_ += Time::fixedStep;
    rearWheel->Joint().SetMotor(true, 2000, 20);
  } else {
    if (!ScrubEngaged()) bikeBody->AddTorque({0, 0, -bodyTorqueAirFree});
    controlAirTimer_ = 0;
    rearWheel->Joint().SetMotor(true, 0, 15);
  }
  frontWheel->Joint().SetMotor(false);
  inJump_ = true;
  jumpMaxAltitude_ = std::max(jumpMaxAltitude_, MaxAltitude());
  airTime_ += Time::fixedStep;
}

void Bike::TurnTowardsRoad(float share) {
  float road = ArcTangent(mapForward_.y, mapForward_.x) * kDegrees;
  // Closes part of the gap: a road at 10 degrees, a pitch of 30 and a share of 0.3 give a turn of
  // -6, which leaves 14 of the 20 degrees.
  RotateRig((road - Pitch()) * share);
}

void Bike::Stabilize() {
  if (bikeBody->isKinematic) return;
  bool front = !frontWheel->airborne, rear = !rearWheel->airborne;
  bool boosting = cornerBoostTimer_ > 0 || landingBoostTimer_ > 0 || trickBoostTimer_ > 0;
  if ((boosting || InCorner()) && (front || rear)) TurnTowardsRoad(cornerBoostTimer_ > 0 ? 0.5f : 0.3f);
  if (front && rear) return;
  if (!ControlDown() && !front && rear) {  // down from a wheelie
    frontWheel->Body().AddForce({0, -20, 0});
    return;
  }

  Vec3 nose = Nose();
  float strength;
  if (Airborne()) {
    // Past the apex and near the ground, held control lines the rig up with the road for the
    // touch-down instead of levelling it.
    if (!ScrubEngaged() && ControlDown() && jumpApexReached_ && Altitude() < LANDING_AUTOLEVEL_ALTITUDE) {
      TurnTowardsRoad(0.2f);
      return;
    }
    float angle = std::abs(PhysicsHelpers::ResolveAngle({nose.x, nose.y}, {1, 0}, {0, 1}));
    if (ScrubEngaged()) {
      // No help up to 5 degrees and full help from 20; at 12.5 the strength is 0.5.
      strength = Clamp01((angle - 5) / 15);
    } else {
      if (angle < minStabilizationAirAngle) return;
      strength = InverseLerp(minStabilizationAirAngle, maxStabilizationAngle, angle);
    }
  } else {
    Vec2 road{mapForward_.x, mapForward_.y};
    float angle = std::abs(PhysicsHelpers::ResolveAngle({nose.x, nose.y}, road, {-road.y, road.x}));
    if (angle < minStabilizationAngle) return;
    strength = InverseLerp(minStabilizationAngle, maxStabilizationAngle, angle);
  }
  float torque =
      Lerp(minStabilizationTorque, maxStabilizationTorque, Clamp01(stabilizationCurve.Evaluate(strength)));
  bikeBody->AddTorque({0, 0, nose.y >= 0 ? -torque : torque});
}

void Bike::SoftTerrain() { inSoftTerrain_ = !Airborne() && TrackRoot::GetSoftTerrain(BodyPosition()) > 0.1f; }

void Bike::HillClimb() {
  // Cleared first, so that leaving the hill or the ground ends the loss, whichever return below is
  // taken.
  currentHillClimbEnginePowerLoss_ = 0;
  if (Airborne() || peakPowerLossHillClimbAngle < 0.1f) return;
  const TrackFeature* feature = TrackRoot::FindTrackFeature(BodyPosition());
  if (!feature || feature->type != TrackFeature::Type::Uphill) return;
  float slope = PhysicsHelpers::ResolveAngle({mapForward_.x, mapForward_.y}, {1, 0}, {0, 1});
  currentHillClimbEnginePowerLoss_ =
      hillClimbEnginePowerLossCurve.Evaluate(Clamp01(slope / peakPowerLossHillClimbAngle)) *
      maxHillClimbEnginePowerLoss;
  if (!ControlDown()) bikeBody->AddForce(mapForward_ * -5);
}

void Bike::SetAngularDrag() {
  bool free = landingPenaltyTimer_ > 0.01f || landingBoostTimer_ >= 0.01f || cornerBoostTimer_ >= 0.01f ||
              trickBoostTimer_ > 0.01f;
  bikeBody->angularDrag = free ? 0 : Airborne() ? bodyAngularDragAirControl : bodyAngularDragDefault;
}

}  // namespace game
