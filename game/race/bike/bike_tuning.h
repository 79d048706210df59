#pragma once

#include "engine/math/curve.h"

namespace game {

struct StaticPhysicsData;

// Everything about a bike that can be tuned. PhysicsMapper fills it from the bike's statistics and the
// physics table (content/tables/physics_mapper.json). Forces are newtons on a bike of 5 kg, angles degrees,
// times seconds.
struct BikeTuning {
  float maxSpeed = 80;  // km/h
  float enginePower = 40;
  float accelerationTime = 0.3f;                   // of throttle until full revs
  Curve accelerationCurve;                         // engine output over that time
  float minLaunchSpeed = 20, maxLaunchSpeed = 50;  // km/h, after the start minigame
  float bodyTorqueOnAccelerate = 10;               // lifts the nose

  // In the air
  float brakeForceAir = 5, brakeForceScrub = 5;
  float jumpConserveAngularMomentum = 0.2f;  // share of the spin kept at take-off
  float airControlResponseTime = 0.5f;
  Curve airControlResponseCurve;
  float airControlDownforceMin = 10, airControlDownforceMax = 50;
  float bodyTorqueAirControlled = 14;  // levels the nose while the control is held
  float bodyTorqueAirFree = 14;        // drops it while it is not
  float bodyAngularDragDefault = 2, bodyAngularDragAirControl = 20;

  // Keeping the bike upright
  float minStabilizationAngle = 38, minStabilizationAirAngle = 25, maxStabilizationAngle = 80;
  float minStabilizationTorque = 30, maxStabilizationTorque = 100;
  Curve stabilizationCurve;

  // Ground: shares of the engine's output that are lost
  float softTerrainEnginePowerLoss = 0.3f;
  float peakPowerLossHillClimbAngle = 45, maxHillClimbEnginePowerLoss = 0.4f;
  Curve hillClimbEnginePowerLossCurve;
  float cornerEnginePowerLoss = 0.2f, cornerEnginePowerLossAfterPenalty = 0.2f;

  // Landings
  Curve landingAimCurve;    // worth of a landing over the place in the landing zone, 0..1
  Curve landingBoostCurve;  // force over the boost's time, 0..1; so are the other boost curves
  float minLandingBoost = 0.2f, maxLandingBoost = 1, landingBoostDuration = 0.5f;
  float landingPenaltyForce = 10, landingPenaltyDuration = 0.5f;

  // Corners
  Curve cornerBoostCurve;
  float minCornerBoostSpeed = 0.5f, maxCornerBoostSpeed = 0.9f;  // shares of the top speed
  float minCornerBoostForce = 3, maxCornerBoostForce = 5, cornerBoostDuration = 0.5f;
  float cornerCounterSteerWeight = 0.3f;
  float cornerOvershootDistanceMin = 25, cornerOvershootDistanceMax = 35;  // metres
  Curve cornerDriftCurve, cornerPointsCurve;
  float peakCornerDrift = 50;
  float cornerPenaltyDuration = 1, cornerPenaltyMin = 5, cornerPenaltyMax = 30;
  Curve cornerPenaltyCurve;

  // Scrubs and tricks
  float minScrubRelativeSpeed = 0.2f, maxScrubRelativeSpeed = 0.8f;  // shares of the top speed
  Curve scrubFromSpeed;
  float minScrubDuration = 0.7f, maxScrubDuration = 1.5f;
  float scrubHardFailProgress = 0.9f;  // landing high before this crashes
  float scrubDownforce = 1, scrubBoostForce = 1;
  Curve trickBoostCurve;
  float trickBoostDuration = 0.6f;
  float trickBoostForce_Tier1 = 0, trickBoostForce_Tier2 = 0, trickBoostForce_Tier3 = 0;

  // Takes the values that are the same for every bike.
  void CopyStaticValues(const StaticPhysicsData& data);
};

}  // namespace game
