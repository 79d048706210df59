/*
 * Answers, for one point at a time, how steep the track is, how it is coloured and how far the
 * land beside it is roughened. GetSlopeType measures a direction against the thresholds, while the
 * colour and texture lookups ask TrackFeatureGenerator for the hill at a spline parameter. Nothing
 * is stored between calls; syncing writes to the road material, not to this component.
 */
#include "game/devtools/trackbuilder/track_properties.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "game/devtools/trackbuilder/road/track_features.h"

namespace game {
COMPONENT(TrackProperties);

namespace {

// Octaves of noise, finer and weaker each time.
float Perlin(Vec2 point, float resolution, float details) {
  // The resolution serves twice, as the number of octaves and as the first scale. With 4 and
  // details of 0.3 the scales are 4, 2, 1, 0.5 and the weights 1, 0.3, 0.09, 0.027.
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
  // For a unit vector this means steeper than about 84 degrees, where too little heading is left
  // to compare with.
  if (level.LengthSquared() < 0.01f) return SlopeType::Undefined;
  float alongLevel = Dot(forward, level.Normalized());
  bool up = forward.y > 0;
  float threshold = static_cast<float>(up ? slopeThresholdUphill : slopeThresholdDownhill);
  // The dot product is the cosine of the slope's angle, so gentler means larger. At 6 degrees the
  // limit is about 0.9945: a rise of 10 percent, 5.7 degrees, still counts as flat.
  if (alongLevel >= std::cos(threshold * kRadians)) return SlopeType::Flat;
  return up ? SlopeType::Uphill : SlopeType::Downhill;
}

Color TrackProperties::GetSlopeHelperColor(float spline_t) const {
  auto bytes = [](float r, float g, float b) { return Color{r / 255, g / 255, b / 255, 192.0f / 255}; };
  const TrackFeature* feature = TrackFeatureGenerator::FindFeature(spline_t);
  if (feature && feature->type == TrackFeature::Type::Uphill) return bytes(239, 79, 32);
  if (feature && feature->type == TrackFeature::Type::Downhill) return bytes(93, 234, 128);
  return {0, 0, 0, 0};
}

std::shared_ptr<Material> TrackProperties::SlopeHelperMaterial() {
  return Material::Load("Tolvanex/Debugging/VertexColors");
}

Vec4 TrackProperties::GetTrackTextureBlend(float spline_t) const {
  constexpr float kVisible = 0.1f;
  // The first match wins: berm, soft ground, uphill, packed. One weight is 1 and the rest are 0.
  // Without a spline on this object the two channels are skipped.
  if (const auto* spline = object().Find<TrackRootSpline>()) {
    if (spline->GetMetadataValue(EditorConstants::CHANNEL_NAME_BERM_TEXTURE, spline_t) > kVisible)
      return {0, 0, 0, 1};
    if (spline->GetMetadataValue(EditorConstants::CHANNEL_NAME_SOFT_TERRAIN, spline_t) > kVisible)
      return {0, 0, 1, 0};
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
    return Perlin({along + a, point.y + b}, erosion.cliffResolution, erosion.cliffDetails);
  };
  float ground = Perlin({point.x + a, point.z + b}, erosion.groundResolution, erosion.groundDetails);
  // Level ground takes `ground`, upright walls take `cliff`. Each term multiplies the normal by
  // one of its own parts, so a flipped normal gives the same shift. With a depth of 1, level
  // ground moves by 0.6 at most.
  return normal * (ground * normal.y * erosion.groundErosionDepth +
                   cliff(point.x) * normal.z * erosion.cliffErosionDepth +
                   cliff(point.z) * normal.x * erosion.cliffErosionDepth);
}

void TrackProperties::SyncRoadAndTerrainMaterials() const {
  if (!terrainMaterial || !roadMaterial) return;
  SyncMaterialProperty_Color(*terrainMaterial, *roadMaterial, "_SurfaceColor");
  for (const char* name : {"_UVOffset_x", "_UVOffset_y", "_UVSize_Ground", "_UVSize_Vertical"})
    SyncMaterialProperty_Float(*terrainMaterial, *roadMaterial, name);
  for (const char* name : {"_Specular_F0_Ground", "_Specular_F0_Vertical"})
    SyncMaterialProperty_Color(*terrainMaterial, *roadMaterial, name);
}

bool TrackProperties::SyncMaterialProperty_Float(const Material& mat_from, Material& mat_to,
                                                 std::string_view propertyName) {
  if (!mat_from.Has(propertyName) || !mat_to.Has(propertyName)) return false;
  float value = mat_from.GetFloat(propertyName);
  // Equal values aren't written again, so false means that `mat_to` was left untouched.
  if (Approximately(value, mat_to.GetFloat(propertyName))) return false;
  mat_to.Set(propertyName, value);
  return true;
}

bool TrackProperties::SyncMaterialProperty_Color(const Material& mat_from, Material& mat_to,
                                                 std::string_view propertyName) {
  if (!mat_from.Has(propertyName) || !mat_to.Has(propertyName)) return false;
  Color from = mat_from.GetColor(propertyName), to = mat_to.GetColor(propertyName);
  // A difference in alpha alone isn't noticed, but a copy carries alpha along.
  if (Approximately(from.r, to.r) && Approximately(from.g, to.g) && Approximately(from.b, to.b)) return false;
  mat_to.Set(propertyName, from);
  return true;
}

}  // namespace game
