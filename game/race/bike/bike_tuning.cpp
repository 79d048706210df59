/*
 * Fills the part of a BikeTuning that does not depend on the bike's statistics. Curves are
 * deserialized anew at each call, and a range from the table is split into a min and a max field.
 * What does depend on the statistics, such as top speed and boost forces, is written by
 * PhysicsMapper::MapValues. The two write separate fields except for scrubBoostForce, where the
 * later call wins. A field that neither writes, such as bodyTorqueOnAccelerate, keeps its default
 * from the header.
 */
#include "game/race/bike/bike_tuning.h"

#include "game/data/bikes/physics_mapper.h"

namespace game {

void BikeTuning::CopyStaticValues(const StaticPhysicsData& data) {
  accelerationCurve = data.enginePowerCurve.Deserialize();
  minLaunchSpeed = data.launchSpeed.minValue;
  maxLaunchSpeed = data.launchSpeed.maxValue;
  // The source is named for downforce, the target for the response of the air control; the
  // downforce limits themselves are mapped from suspension.
  airControlResponseCurve = data.downforceCurve.Deserialize();
  airControlResponseTime = data.airControlTime;
  brakeForceAir = data.airbrakeNormal;
  brakeForceScrub = data.airbrakeScrub;
  bodyTorqueAirControlled = data.airTorqueAirControl;
  bodyTorqueAirFree = data.airTorqueFree;
  bodyAngularDragDefault = data.angularDragDefault;
  bodyAngularDragAirControl = data.angularDragAirControl;
  jumpConserveAngularMomentum = data.takeOffAngularMomentumInertia;
  minStabilizationAngle = data.minStabilizationAngle;
  minStabilizationAirAngle = data.minAirStabilizationAngle;
  maxStabilizationAngle = data.maxStabilizationAngle;
  minStabilizationTorque = data.stabilizationTorque.minValue;
  maxStabilizationTorque = data.stabilizationTorque.maxValue;
  stabilizationCurve = data.stabilizationCurve.Deserialize();
  landingAimCurve = data.landingAimCurve.Deserialize();
  // Shape and duration of the boost are shared by all bikes; its limits, minLandingBoost and
  // maxLandingBoost, come from MapValues.
  landingBoostCurve = data.landingBoostCurve.Deserialize();
  landingBoostDuration = data.landingBoostDuration;
  landingPenaltyDuration = data.landingPenaltyDuration;
  cornerBoostCurve = data.cornerBoostCurve.Deserialize();
  // Shares of the top speed, not km/h: 0.5 on a bike with a maxSpeed of 80 means 40 km/h.
  minCornerBoostSpeed = data.cornerRelativeSpeed.minValue;
  maxCornerBoostSpeed = data.cornerRelativeSpeed.maxValue;
  cornerBoostDuration = data.cornerBoostDuration;
  cornerEnginePowerLoss = data.cornerEnginePowerLoss;
  cornerEnginePowerLossAfterPenalty = data.cornerEnginePowerLossAfterPenalty;
  cornerOvershootDistanceMin = data.cornerOvershootDistance.minValue;
  cornerOvershootDistanceMax = data.cornerOvershootDistance.maxValue;
  peakCornerDrift = data.cornerPeakDriftAngle;
  cornerDriftCurve = data.cornerDriftCurve.Deserialize();
  cornerPointsCurve = data.cornerPointsCurve.Deserialize();
  cornerPenaltyCurve = data.cornerPenaltyCurve.Deserialize();
  cornerCounterSteerWeight = data.cornerCounterSteerWeight;
  cornerPenaltyDuration = data.cornerPenaltyDuration;
  scrubFromSpeed = data.scrubFromSpeed.Deserialize();
  scrubHardFailProgress = data.scrubFailLimit;
  minScrubRelativeSpeed = data.scrubTriggerSpeed.minValue;
  maxScrubRelativeSpeed = data.scrubTriggerSpeed.maxValue;
  minScrubDuration = data.scrubDuration.minValue;
  maxScrubDuration = data.scrubDuration.maxValue;
  scrubDownforce = data.scrubDownforce;
  // MapValues writes this field too, so the shared value holds only if this copy runs after the
  // mapping.
  scrubBoostForce = data.scrubBoostForce;  // the same for every bike; the mapped one is only recorded
  // Angle and curve are shared, while the greatest loss, maxHillClimbEnginePowerLoss, is mapped
  // from traction.
  peakPowerLossHillClimbAngle = data.hillClimbAngle;
  hillClimbEnginePowerLossCurve = data.hillClimbEnginePowerLossCurve.Deserialize();
  trickBoostCurve = data.tricksBoostCurve.Deserialize();
  trickBoostDuration = data.tricksBoostDuration;
}

}  // namespace game
