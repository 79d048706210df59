#include "game/devtools/trackbuilder/track_properties.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "game/devtools/trackbuilder/track_features.h"

namespace game {
COMPONENT(TrackProperties);

namespace {

// Octaves of noise, finer and weaker each time.
float LayeredNoise(Vec2 point, float resolution, float details) {
  int octaves = RoundToInt(resolution);
  float sum = 0, amplitude = 1, scale = resolution;
  for (int i = 0; i < octaves; ++i) {
    sum += amplitude * (PerlinNoise(point.x / scale, point.y / scale) - 0.5f);
    scale /= 2;
    amplitude *= details;
  }
  return std::clamp(sum, -0.6f, 0.6f);
}

}  // namespace

TrackProperties::SlopeType TrackProperties::GetSlopeType(Vec3 forward) const {
  if (forward.LengthSquared() < 0.9801f) forward = forward.Normalized();
  Vec3 level{forward.x, 0, forward.z};
  if (level.LengthSquared() < 0.01f) return SlopeType::Undefined;
  float alongLevel = Dot(forward, level.Normalized());
  bool up = forward.y > 0;
  float threshold = static_cast<float>(up ? slopeThresholdUphill : slopeThresholdDownhill);
  if (alongLevel >= std::cos(threshold * kRadians)) return SlopeType::Flat;
  return up ? SlopeType::Uphill : SlopeType::Downhill;
}

Vec4 TrackProperties::GetTrackTextureBlend(float spline_t) const {
  constexpr float kVisible = 0.1f;
  if (const auto* spline = object().Find<TrackRootSpline>()) {
    if (spline->GetMetadataValue("BermTexture", spline_t) > kVisible) return {0, 0, 0, 1};
    if (spline->GetMetadataValue("SoftTerrain", spline_t) > kVisible) return {0, 0, 1, 0};
  }
  const TrackFeature* feature = TrackFeatureGenerator::FindFeature(spline_t);
  if (feature && feature->type == TrackFeature::Type::Uphill) return {0, 1, 0, 0};
  return {1, 0, 0, 0};
}

Vec3 TrackProperties::ApplyErosion(Vec3 point, Vec3 normal) const {
  if (!erosion.useErosion) return {};
  float seed = static_cast<float>(erosion.randomSeed);
  bool odd = erosion.randomSeed % 2 != 0;
  float a = (odd ? 0.7f : 0.3f) * seed, b = (odd ? 0.3f : 0.7f) * seed;
  auto cliff = [&](float along) {
    return LayeredNoise({along + a, point.y + b}, erosion.cliffResolution, erosion.cliffDetails);
  };
  float ground = LayeredNoise({point.x + a, point.z + b}, erosion.groundResolution, erosion.groundDetails);
  return normal * (ground * normal.y * erosion.groundErosionDepth +
                   cliff(point.x) * normal.z * erosion.cliffErosionDepth +
                   cliff(point.z) * normal.x * erosion.cliffErosionDepth);
}

}  // namespace game
