/*
 * Turns a bike's statistics into physics values and converts curves between the engine's form and
 * plain data. A statistic enters Range::OutValue, which interpolates between the two ends of a
 * range. A curve passes through CurveData, which hands its keys to CurveKey one by one and keeps
 * their order both ways. Only the weight mode changes its form, from number to word and back.
 * Nothing here keeps state between calls.
 */
#include "game/data/bikes/physics_mapper.h"

#include <algorithm>

#include "game/data/text.h"

namespace game {

using engine::Curve;

// Interpolates linearly from minValue, so a falling range needs no special case: 10 to 4 at t =
// 0.25 gives 10 + 0.25 * -6 = 8.5. The outer max catches ranges with a negative end: 2 to -2 at
// 0.75 would be -1 and comes out as 0.
float Range::OutValue(float t) const {
  return std::max(0.0f, minValue + std::clamp(t, 0.0f, 1.0f) * (maxValue - minValue));
}

std::string Range::ToString() const {
  return "Min (" + Number(minValue) + ") -> Max (" + Number(maxValue) + ")";
}

CurveKey CurveKey::Serialize(const Curve::Key& keyframe) {
  // Filled by position, so the order has to match the fields of CurveKey; two swapped floats would
  // compile unnoticed.
  return {keyframe.time,
          keyframe.value,
          keyframe.inTangent,
          keyframe.outTangent,
          keyframe.inWeight,
          keyframe.outWeight,
          SerializeWeightMode(keyframe.weightMode)};
}

Curve::Key CurveKey::Deserialize() const {
  return {time, value, inTangent, outTangent, inWeight, outWeight, DeserializeWeightMode(weightMode)};
}

std::string CurveKey::SerializeWeightMode(int mode) {
  switch (mode) {
    case Curve::In:
      return "in";
    case Curve::Out:
      return "out";
    case Curve::Both:
      return "both";
    default:
      // A mode other than the three named ones is written as none and so reads back as
      // Curve::None.
      return "none";
  }
}

// Ignores case, so "Both" reads like "both"; unknown or empty text gives Curve::None instead of an
// error.
int CurveKey::DeserializeWeightMode(std::string_view text) {
  if (EqualIgnoringCase(text, "in")) return Curve::In;
  if (EqualIgnoringCase(text, "out")) return Curve::Out;
  if (EqualIgnoringCase(text, "both")) return Curve::Both;
  return Curve::None;
}

CurveData::CurveData(const Curve& curve) {
  for (const Curve::Key& key : curve.Keys()) keypoints.push_back(CurveKey::Serialize(key));
}

Curve CurveData::Deserialize() const {
  std::vector<Curve::Key> keys;
  for (const CurveKey& key : keypoints) keys.push_back(key.Deserialize());
  return Curve(std::move(keys));
}

std::string PhysicsMapperData::ToString() const {
  return "Max Speed: " + maxSpeed.ToString() +                                           //
         "\nAcceleration Time: " + accelerationTime.ToString() +                         //
         "\nEngine Power: " + enginePower.ToString() +                                   //
         "\nMin Downforce: " + minDownforce.ToString() +                                 //
         "\nMax Downforce: " + maxDownforce.ToString() +                                 //
         "\nMin Landing Boost: " + minLandingBoost.ToString() +                          //
         "\nMax Landing Boost: " + maxLandingBoost.ToString() +                          //
         "\nLanding Penalty Force: " + landingPenaltyForce.ToString() +                  //
         "\nLScrub Boost Force: " + scrubBoostForce.ToString() +                         //
         "\nMin Corner Boost Force: " + minCornerBoostForce.ToString() +                 //
         "\nMax Corner Boost Force: " + maxCornerBoostForce.ToString() +                 //
         "\nCorner Penalty Min: " + cornerPenaltyMin.ToString() +                        //
         "\nCorner Penalty Max: " + cornerPenaltyMax.ToString() +                        //
         "\nSoft Terrain Engine Power Loss: " + softTerrainEnginePowerLoss.ToString() +  //
         "\nHill Climb Engine Power Loss: " + hillClimbEnginePowerLoss.ToString() +      //
         "\nTrick boost (Tier 1): " + trickBoostTier1.ToString() +                       //
         "\nTrick boost (Tier 2): " + trickBoostTier2.ToString() +                       //
         "\nTrick boost (Tier 3): " + trickBoostTier3.ToString();
}

float StartMinigameSettings::GetOutput(MinigameResult result) const {
  switch (result) {
    case MinigameResult::BelowGreenArea:
      return outputBelowGreen;
    case MinigameResult::GreenArea:
      return outputGreen;
    case MinigameResult::AboveGreenArea:
      return outputAboveGreen;
    default:
      return outputNone;
  }
}

}  // namespace game
