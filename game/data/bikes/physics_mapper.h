/*
 * Holds the tuning data of the bike physics as plain structs. A Range takes a statistic of 0..1
 * and gives a physics value, while a curve is kept as CurveData and turned into an engine::Curve
 * with Deserialize before use. PhysicsMapperData joins the ranges that depend on a bike with the
 * shared StaticPhysicsData. StartMinigameSettings supplies the input for one of the shared ranges,
 * launchSpeed.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "engine/math/curve.h"

namespace game {

// A value that grows from minValue to maxValue with a statistic of 0..1; maxValue may be the smaller one.
struct Range {
  // FIELDS names the data fields in the order of declaration, here and in the other structs; a new
  // field belongs in both places.
  FIELDS(Range, minValue, maxValue)
  float minValue = 0, maxValue = 0;

  float OutValue(float t) const;  // t is clamped; never below 0
  std::string ToString() const;
};

// A curve key with its weight mode as a word instead of the engine's number, so the data doesn't
// depend on the numbering in engine::Curve.
struct CurveKey {
  FIELDS(CurveKey, time, value, inTangent, outTangent, inWeight, outWeight, weightMode)
  float time = 0, value = 0, inTangent = 0, outTangent = 0, inWeight = 0, outWeight = 0;
  std::string weightMode;  // "none", "in", "out" or "both"

  static CurveKey Serialize(const engine::Curve::Key& keyframe);
  engine::Curve::Key Deserialize() const;
  static std::string SerializeWeightMode(int mode);
  static int DeserializeWeightMode(std::string_view text);
};

struct CurveData {
  FIELDS(CurveData, keypoints)
  std::vector<CurveKey> keypoints;

  CurveData() = default;
  // Explicit, so that an engine::Curve isn't converted by accident. The keys are copied; later
  // changes to the curve don't reach them.
  explicit CurveData(const engine::Curve& curve);
  engine::Curve Deserialize() const;
};

// Physics values and curves that are the same for every bike.
struct StaticPhysicsData {
  FIELDS(StaticPhysicsData, enginePowerCurve, launchSpeed, airControlTime, downforceCurve, airbrakeNormal,
         airbrakeScrub, airTorqueFree, airTorqueAirControl, angularDragDefault, angularDragAirControl,
         takeOffAngularMomentumInertia, minStabilizationAngle, minAirStabilizationAngle,
         maxStabilizationAngle, stabilizationTorque, stabilizationCurve, landingAimCurve,
         landingBoostDuration, landingBoostCurve, landingPenaltyDuration, cornerBoostCurve,
         cornerRelativeSpeed, cornerBoostDuration, cornerEnginePowerLoss, cornerEnginePowerLossAfterPenalty,
         cornerOvershootDistance, cornerPeakDriftAngle, cornerDriftCurve, cornerPointsCurve,
         cornerCounterSteerWeight, cornerPenaltyDuration, cornerPenaltyCurve, scrubFromSpeed, scrubFailLimit,
         scrubTriggerSpeed, scrubDuration, scrubDownforce, scrubBoostForce, hillClimbAngle,
         hillClimbEnginePowerLossCurve, tricksBoostCurve, tricksBoostDuration)
  CurveData enginePowerCurve;
  Range launchSpeed;  // km/h
  float airControlTime = 0;
  CurveData downforceCurve;
  float airbrakeNormal = 0;
  float airbrakeScrub = 0;
  float airTorqueFree = 0;
  float airTorqueAirControl = 0;
  float angularDragDefault = 0;
  float angularDragAirControl = 0;
  float takeOffAngularMomentumInertia = 0;
  float minStabilizationAngle = 0;
  float minAirStabilizationAngle = 0;
  float maxStabilizationAngle = 0;
  Range stabilizationTorque;
  CurveData stabilizationCurve;
  CurveData landingAimCurve;
  float landingBoostDuration = 0;
  CurveData landingBoostCurve;
  float landingPenaltyDuration = 0;
  CurveData cornerBoostCurve;
  Range cornerRelativeSpeed;
  float cornerBoostDuration = 0;
  float cornerEnginePowerLoss = 0;
  float cornerEnginePowerLossAfterPenalty = 0;
  Range cornerOvershootDistance;
  float cornerPeakDriftAngle = 0;
  CurveData cornerDriftCurve;
  CurveData cornerPointsCurve;
  float cornerCounterSteerWeight = 0;
  float cornerPenaltyDuration = 0;
  CurveData cornerPenaltyCurve;
  CurveData scrubFromSpeed;
  float scrubFailLimit = 0;
  Range scrubTriggerSpeed;
  Range scrubDuration;
  float scrubDownforce = 0;
  // A plain number. PhysicsMapperData has a Range of the same name that depends on suspension; the
  // two are separate fields.
  float scrubBoostForce = 0;
  float hillClimbAngle = 0;
  CurveData hillClimbEnginePowerLossCurve;
  CurveData tricksBoostCurve;
  float tricksBoostDuration = 0;
};

// How the four statistics of a bike, each 0..1, become the values of its force model.
struct PhysicsMapperData {
  FIELDS(PhysicsMapperData, maxSpeed, accelerationTime, enginePower, minDownforce, maxDownforce,
         minLandingBoost, maxLandingBoost, landingPenaltyForce, scrubBoostForce, minCornerBoostForce,
         maxCornerBoostForce, cornerPenaltyMin, cornerPenaltyMax, softTerrainEnginePowerLoss,
         hillClimbEnginePowerLoss, trickBoostTier1, trickBoostTier2, trickBoostTier3, staticPhysicsData)
  Range maxSpeed;                                           // by top speed
  Range accelerationTime, enginePower;                      // by acceleration
  // Both ends of the downforce are ranges themselves, so one suspension value sets two numbers:
  // with 1 to 3 and 5 to 9, a statistic of 0.5 gives 2 and 7. The landing boost and corner pairs
  // below are built the same way.
  Range minDownforce, maxDownforce;                         // by suspension
  Range minLandingBoost, maxLandingBoost;                   // by suspension
  Range landingPenaltyForce, scrubBoostForce;               // by suspension
  Range minCornerBoostForce, maxCornerBoostForce;           // by traction
  Range cornerPenaltyMin, cornerPenaltyMax;                 // by traction
  Range softTerrainEnginePowerLoss;                         // by traction
  Range hillClimbEnginePowerLoss;                           // by traction
  Range trickBoostTier1, trickBoostTier2, trickBoostTier3;  // by suspension
  StaticPhysicsData staticPhysicsData;

  // Lists the ranges one per line for reading; staticPhysicsData isn't in it.
  std::string ToString() const;
};

// How well the start minigame went, and what that gives at the launch: 0..1 of
// StaticPhysicsData::launchSpeed.
struct StartMinigameSettings {
  // Undefined comes first and is therefore the value of a zero-initialised result; GetOutput
  // treats it like None.
  enum class MinigameResult { Undefined, None, BelowGreenArea, GreenArea, AboveGreenArea };

  FIELDS(StartMinigameSettings, redlineCrossing, outputNone, outputBelowGreen, outputGreen, outputAboveGreen)
  float redlineCrossing = 500;
  // 0 doesn't mean a standing start: it picks the minValue of launchSpeed.
  float outputNone = 0;
  float outputBelowGreen = 0.5f;
  float outputGreen = 1;
  // Overshooting the green area gives less than falling short of it: with a launchSpeed of 20 to
  // 60, 0.3 gives 32 and 0.5 gives 40.
  float outputAboveGreen = 0.3f;

  float GetOutput(MinigameResult result) const;
};

}  // namespace game
