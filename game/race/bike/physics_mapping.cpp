#include "game/race/bike/physics_mapping.h"

#include "game/data/bike_data.h"

namespace game {

void PhysicsMapperInput::SetStats(const BikeStats& stats) {
  SetValues(BikeData::NormalizeBikePower(stats.topSpeed), BikeData::NormalizeBikePower(stats.acceleration),
            BikeData::NormalizeBikePower(stats.suspension), BikeData::NormalizeBikePower(stats.traction));
}

void PhysicsMapperInput::SetValues(float speed, float accelerationValue, float suspensionValue,
                                   float tractionValue) {
  topSpeed = std::max(speed, 0.0f);
  acceleration = std::max(accelerationValue, 0.0f);
  suspension = std::max(suspensionValue, 0.0f);
  traction = std::max(tractionValue, 0.0f);
}

BikeTuning PhysicsMapper::MapValues(const PhysicsMapperData& data, const PhysicsMapperInput& input,
                                    const MentorData::SecondaryStats& mentors) {
  GhostVerificationData& v = verificationData_;
  mapped_ = true;
  v.base_TopSpeed = input.topSpeed;
  v.base_Acceleration = input.acceleration;
  v.base_Traction = input.traction;
  v.base_Suspension = input.suspension;

  BikeTuning t;
  t.maxSpeed = v.maxSpeed = data.maxSpeed.OutValue(input.topSpeed);
  t.accelerationTime = v.accelerationTime = data.accelerationTime.OutValue(input.acceleration);
  t.enginePower = v.enginePower = data.enginePower.OutValue(input.acceleration);

  t.airControlDownforceMin = v.minDownforce = data.minDownforce.OutValue(input.suspension);
  t.airControlDownforceMax = v.maxDownforce = data.maxDownforce.OutValue(input.suspension);
  t.minLandingBoost = v.minLandingBoost = data.minLandingBoost.OutValue(input.suspension);
  v.maxLandingBoost = data.maxLandingBoost.OutValue(input.suspension);
  t.maxLandingBoost = v.maxLandingBoost * mentors.landing;
  t.landingPenaltyForce = v.landingPenaltyForce = data.landingPenaltyForce.OutValue(input.suspension);
  v.scrubBoostForce = data.scrubBoostForce.OutValue(input.suspension);
  t.trickBoostForce_Tier1 = v.trickBoostTier1 = data.trickBoostTier1.OutValue(input.suspension);
  t.trickBoostForce_Tier2 = v.trickBoostTier2 = data.trickBoostTier2.OutValue(input.suspension);
  t.trickBoostForce_Tier3 = v.trickBoostTier3 = data.trickBoostTier3.OutValue(input.suspension);

  t.minCornerBoostForce = v.minCornerBoostForce = data.minCornerBoostForce.OutValue(input.traction);
  v.maxCornerBoostForce = data.maxCornerBoostForce.OutValue(input.traction);
  t.maxCornerBoostForce = v.maxCornerBoostForce * mentors.cornering;
  t.cornerPenaltyMin = v.cornerPenaltyMin = data.cornerPenaltyMin.OutValue(input.traction);
  t.cornerPenaltyMax = v.cornerPenaltyMax = data.cornerPenaltyMax.OutValue(input.traction);
  t.softTerrainEnginePowerLoss = v.softTerrainEnginePowerLoss =
      data.softTerrainEnginePowerLoss.OutValue(input.traction);
  t.maxHillClimbEnginePowerLoss = v.hillClimbEnginePowerLoss =
      data.hillClimbEnginePowerLoss.OutValue(input.traction);

  const StaticPhysicsData& s = data.staticPhysicsData;
  t.accelerationCurve = s.enginePowerCurve.Deserialize();
  t.minLaunchSpeed = s.launchSpeed.minValue;
  t.maxLaunchSpeed = s.launchSpeed.maxValue;
  t.airControlResponseCurve = s.downforceCurve.Deserialize();
  t.airControlResponseTime = s.airControlTime;
  t.brakeForceAir = s.airbrakeNormal;
  t.brakeForceScrub = s.airbrakeScrub;
  t.bodyTorqueAirControlled = s.airTorqueAirControl;
  t.bodyTorqueAirFree = s.airTorqueFree;
  t.bodyAngularDragDefault = s.angularDragDefault;
  t.bodyAngularDragAirControl = s.angularDragAirControl;
  t.jumpConserveAngularMomentum = s.takeOffAngularMomentumInertia;
  t.minStabilizationAngle = s.minStabilizationAngle;
  t.minStabilizationAirAngle = s.minAirStabilizationAngle;
  t.maxStabilizationAngle = s.maxStabilizationAngle;
  t.minStabilizationTorque = s.stabilizationTorque.minValue;
  t.maxStabilizationTorque = s.stabilizationTorque.maxValue;
  t.stabilizationCurve = s.stabilizationCurve.Deserialize();
  t.landingAimCurve = s.landingAimCurve.Deserialize();
  t.landingBoostCurve = s.landingBoostCurve.Deserialize();
  t.landingBoostDuration = s.landingBoostDuration;
  t.landingPenaltyDuration = s.landingPenaltyDuration;
  t.cornerBoostCurve = s.cornerBoostCurve.Deserialize();
  t.minCornerBoostSpeed = s.cornerRelativeSpeed.minValue;
  t.maxCornerBoostSpeed = s.cornerRelativeSpeed.maxValue;
  t.cornerBoostDuration = s.cornerBoostDuration;
  t.cornerEnginePowerLoss = s.cornerEnginePowerLoss;
  t.cornerEnginePowerLossAfterPenalty = s.cornerEnginePowerLossAfterPenalty;
  t.cornerOvershootDistanceMin = s.cornerOvershootDistance.minValue;
  t.cornerOvershootDistanceMax = s.cornerOvershootDistance.maxValue;
  t.peakCornerDrift = s.cornerPeakDriftAngle;
  t.cornerDriftCurve = s.cornerDriftCurve.Deserialize();
  t.cornerPointsCurve = s.cornerPointsCurve.Deserialize();
  t.cornerPenaltyCurve = s.cornerPenaltyCurve.Deserialize();
  t.cornerCounterSteerWeight = s.cornerCounterSteerWeight;
  t.cornerPenaltyDuration = s.cornerPenaltyDuration;
  t.scrubFromSpeed = s.scrubFromSpeed.Deserialize();
  t.scrubHardFailProgress = s.scrubFailLimit;
  t.minScrubRelativeSpeed = s.scrubTriggerSpeed.minValue;
  t.maxScrubRelativeSpeed = s.scrubTriggerSpeed.maxValue;
  t.minScrubDuration = s.scrubDuration.minValue;
  t.maxScrubDuration = s.scrubDuration.maxValue;
  t.scrubDownforce = s.scrubDownforce;
  t.scrubBoostForce = s.scrubBoostForce;  // the same for every bike; the mapped one is only recorded
  t.peakPowerLossHillClimbAngle = s.hillClimbAngle;
  t.hillClimbEnginePowerLossCurve = s.hillClimbEnginePowerLossCurve.Deserialize();
  t.trickBoostCurve = s.tricksBoostCurve.Deserialize();
  t.trickBoostDuration = s.tricksBoostDuration;
  return t;
}

}  // namespace game
