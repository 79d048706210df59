#include "engine/physics/joints.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_wheel.h"
#include "game/race/bike/terrain_probe.h"

// Throttle and brake on the ground, control in the air, and what keeps the bike upright.
namespace game {
namespace {

constexpr float kStandstill = 2.2f / 3.6f;    // m/s
constexpr float kAutolevelAltitude = 2;       // metres
constexpr float kRollbackSlope = 0.9945219f;  // cosine of 6 degrees

}  // namespace

// Share of the engine's power that reaches the road now.
float Bike::EngineOutput() const {
  float revs = tuning.accelerationCurve.Evaluate(Clamp01(engineRevsTimer_ / tuning.accelerationTime));
  float slope = Dot(Nose(), mapForward_);
  float soft = inSoftTerrain_ ? 1 - tuning.softTerrainEnginePowerLoss : 1;
  float hill = 1 - currentHillClimbEnginePowerLoss_;
  float corner = 1, approach = 1;
  if (InCorner()) {
    if (!cornerBoostable_) {
      corner = Clamp01(1 - tuning.cornerEnginePowerLossAfterPenalty);
    } else if (!cornerApexReached_) {
      corner = Clamp01(1 - tuning.cornerEnginePowerLoss);
    }
    const TrackFeature* feature = TrackRoot::FindTrackFeature(BodyPosition());
    bool uphill = feature && feature->type == TrackFeature::Type::Uphill;
    float progress = 2 * cornerProgress_;
    if (!uphill && !cornerApexReached_) approach = 1 + (progress * progress - 1) * Clamp01(RelativeSpeed());
  }
  return std::max(approach * revs * slope * soft * hill * corner, 0.03f);
}

void Bike::Throttle() {
  SetKinematic(false);
  float output = EngineOutput();
  if (Speed() < tuning.maxSpeed) {
    if (!rearWheel->airborne) bikeBody->AddForce(mapForward_ * (tuning.enginePower * output));
  } else if (rearWheel->airborne) {
    bikeBody->AddTorque({0, 0, tuning.bodyTorqueOnAccelerate});
  }
  bikeBody->AddTorque({0, 0, tuning.bodyTorqueOnAccelerate});
  frontWheel->Joint().SetMotor(false);
  rearWheel->Joint().SetMotor(true, 2000, tuning.enginePower * 5 * output);
}

void Bike::ApplyBrakeForce() {
  bool holdFront = false;
  if (state_ != State::Finished) {
    if (mapForward_.y > 0 && mapForward_.x < kRollbackSlope) {  // too steep to stand: it rolls back
      frontWheel->Joint().SetMotor(false);
      rearWheel->Joint().SetMotor(false);
      return;
    }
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

void Bike::AirPhysics() {
  if (!airPositionCorrected_) {
    if (tuning.jumpConserveAngularMomentum < 0.99f)
      bikeBody->SetAngularVelocity(bikeBody->AngularVelocity() * tuning.jumpConserveAngularMomentum);
    airPositionCorrected_ = true;
  }
  if (bikeBody->Velocity().y < 0) jumpApexReached_ = true;

  airControlEngaged_ = ControlDown();
  if (airControlEngaged_) {
    float response = 1;
    if (tuning.airControlResponseTime > 0.01f)
      response =
          tuning.airControlResponseCurve.Evaluate(Clamp01(controlAirTimer_ / tuning.airControlResponseTime));
    if (Altitude() > 0.1f) {
      PressWheelsDown(Lerp(tuning.airControlDownforceMin, tuning.airControlDownforceMax, response));
      float brake = ScrubEngaged() ? tuning.brakeForceScrub : tuning.brakeForceAir;
      if (tuning.brakeForceAir > 0.1f && bikeBody->Velocity().x > 3) bikeBody->AddForce({-brake, 0, 0});
    }
    if (Nose().y > 0) bikeBody->AddTorque({0, 0, response * tuning.bodyTorqueAirControlled});
    controlAirTimer_ += Time::fixedStep;
    rearWheel->Joint().SetMotor(true, 2000, 20);
  } else {
    if (!ScrubEngaged()) bikeBody->AddTorque({0, 0, -tuning.bodyTorqueAirFree});
    controlAirTimer_ = 0;
    rearWheel->Joint().SetMotor(true, 0, 15);
  }
  frontWheel->Joint().SetMotor(false);
  inJump_ = true;
  jumpMaxAltitude_ = std::max(jumpMaxAltitude_, MaxAltitude());
  airTime_ += Time::fixedStep;
}

void Bike::TurnTowardsRoad(float share) {
  float road = std::atan2(mapForward_.y, mapForward_.x) * kDegrees;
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
    if (!ScrubEngaged() && ControlDown() && jumpApexReached_ && Altitude() < kAutolevelAltitude) {
      TurnTowardsRoad(0.2f);
      return;
    }
    float angle = std::abs(TerrainProbe::ResolveAngle({nose.x, nose.y}, {1, 0}, {0, 1}));
    if (ScrubEngaged()) {
      strength = Clamp01((angle - 5) / 15);
    } else {
      if (angle < tuning.minStabilizationAirAngle) return;
      strength = InverseLerp(tuning.minStabilizationAirAngle, tuning.maxStabilizationAngle, angle);
    }
  } else {
    Vec2 road{mapForward_.x, mapForward_.y};
    float angle = std::abs(TerrainProbe::ResolveAngle({nose.x, nose.y}, road, {-road.y, road.x}));
    if (angle < tuning.minStabilizationAngle) return;
    strength = InverseLerp(tuning.minStabilizationAngle, tuning.maxStabilizationAngle, angle);
  }
  float torque = Lerp(tuning.minStabilizationTorque, tuning.maxStabilizationTorque,
                      Clamp01(tuning.stabilizationCurve.Evaluate(strength)));
  bikeBody->AddTorque({0, 0, nose.y >= 0 ? -torque : torque});
}

void Bike::SoftTerrain() { inSoftTerrain_ = !Airborne() && TrackRoot::GetSoftTerrain(BodyPosition()) > 0.1f; }

void Bike::HillClimb() {
  currentHillClimbEnginePowerLoss_ = 0;
  if (Airborne() || tuning.peakPowerLossHillClimbAngle < 0.1f) return;
  const TrackFeature* feature = TrackRoot::FindTrackFeature(BodyPosition());
  if (!feature || feature->type != TrackFeature::Type::Uphill) return;
  float slope = TerrainProbe::ResolveAngle({mapForward_.x, mapForward_.y}, {1, 0}, {0, 1});
  currentHillClimbEnginePowerLoss_ =
      tuning.hillClimbEnginePowerLossCurve.Evaluate(Clamp01(slope / tuning.peakPowerLossHillClimbAngle)) *
      tuning.maxHillClimbEnginePowerLoss;
  if (!ControlDown()) bikeBody->AddForce(mapForward_ * -5);
}

void Bike::SetAngularDrag() {
  bool free = landingPenaltyTimer_ > 0.01f || landingBoostTimer_ >= 0.01f || cornerBoostTimer_ >= 0.01f ||
              trickBoostTimer_ > 0.01f;
  bikeBody->angularDrag = free         ? 0
                          : Airborne() ? tuning.bodyAngularDragAirControl
                                       : tuning.bodyAngularDragDefault;
}

}  // namespace game
