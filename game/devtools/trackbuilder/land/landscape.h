#pragma once

#include <vector>

#include "game/devtools/trackbuilder/land/landscape_style.h"
#include "game/devtools/trackbuilder/plan/track_plan.h"

namespace game {

// From 0 to 1 between two values, without a kink at either; backwards when `from` is the larger one.
inline float SmoothStep(float from, float to, float value) {
  const float t = InverseLerp(from, to, value);
  return t * t * (3 - 2 * t);
}

// The height of the land around a track: near the road it follows the plan, farther away it has the hills of
// its style, worn down by rain.
class Landscape {
 public:
  static constexpr float kCell = 4;      // metres between grid points
  static constexpr float kMargin = 280;  // metres of land around the track

  Landscape(const TrackPlan& plan, const LandscapeStyle& style, int seed, bool withRoute = false);

  float Height(float x, float z) const { return Sample(heights_, x, z); }
  Vec3 Normal(float x, float z) const;
  // From the road's centre line: to a metre or two, and exactly.
  float RoadDistance(float x, float z) const { return Sample(distances_, x, z); }
  float ExactRoadDistance(float x, float z) const;
  // Where the nearest stretch of road leads, level and of unit length.
  Vec3 RoadDirection(float x, float z) const;
  // How far along the track the nearest part of the road lies, to a few metres.
  float RoadAlong(float x, float z) const;
  // Soil that rain has carried here (+) or away (-), in metres.
  float Deposit(float x, float z) const { return Sample(deposits_, x, z); }
  static constexpr float kDry = -1e6f;
  float WaterLevel() const { return waterLevel_; }  // kDry without water
  const Rect& Area() const { return area_; }        // y is z
  // A straight way past the track, for cars or trains: points from end to end. Empty without one.
  const std::vector<Vec3>& Route() const { return route_; }
  float RouteDistance(float x, float z) const;

 private:
  float Sample(const std::vector<float>& grid, float x, float z) const;
  void FollowTrack(const TrackPlan& plan);
  void RaiseHills(const LandscapeStyle& style);
  void Erode();
  void LayRoute();

  Rect area_;
  int columns_ = 0, rows_ = 0;
  uint32_t seed_;
  float waterLevel_ = kDry;
  std::vector<Vec3> road_;  // points along the centre line, at the height of the land
  std::vector<Vec3> route_;
  std::vector<float> heights_, distances_, alongs_, deposits_;
};

}  // namespace game
