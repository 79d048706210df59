#pragma once

#include <algorithm>

#include "engine/render/asset.h"
#include "engine/render/material.h"
#include "game/race/track/surface_material.h"
#include "game/race/track/track_root_spline.h"

namespace game {

// The settings with which a level's geometry is built, on the same object as the track's spline.
class TrackProperties : public Component {
 public:
  enum class SlopeType { Undefined, Flat, Uphill, Downhill };

  // Noise that roughens the land beside the road.
  struct Erosion {
    FIELDS(Erosion, useErosion, randomSeed, groundResolution, groundDetails, groundErosionDepth,
           cliffResolution, cliffDetails, cliffErosionDepth)
    bool useErosion = true;
    int randomSeed = 2389;
    float groundResolution = 4;  // octaves, and the coarsest scale in metres
    float groundDetails = 0.3f;  // strength from one octave to the next
    float groundErosionDepth = 1;
    float cliffResolution = 4;
    float cliffDetails = 0.3f;
    float cliffErosionDepth = 1;

    // To one octave or more, none of them stronger than the one before.
    void Limit() {
      for (float* resolution : {&groundResolution, &cliffResolution})
        *resolution = std::max(*resolution, 1.0f);
      for (float* details : {&groundDetails, &cliffDetails}) *details = Clamp01(*details);
    }
  };

  static constexpr float RoadUVWidth = 3.75f;  // metres of road that the texture spans

  FIELDS(TrackProperties, enableCameraTerrainCollision, visualSubdivisionLevel, colliderSubdivisionLevel,
         slopeThresholdUphill, slopeThresholdDownhill, steepSlopeThreshold, maxRhythmBumpLength,
         terrainMaterial, terrainMaterial_LodLevel_1, terrainMaterial_LodLevel_2, roadMaterial,
         roadMaterial_LodLevel_1, terrainColor_Ground, terrainColor_Vertical, erosion, defaultSurfaceMaterial)
  bool enableCameraTerrainCollision = false;
  int visualSubdivisionLevel = 2;                            // cross-sections and terrain points a metre
  int colliderSubdivisionLevel = 2;                          // samples a metre of the strip that is ridden on
  int slopeThresholdUphill = 6, slopeThresholdDownhill = 6;  // degrees
  int steepSlopeThreshold = 15;  // degrees; hills that reach it are track features
  int maxRhythmBumpLength = 4;   // metres; shorter hills are not
  // For near, and for the coarser meshes that are seen from farther away.
  Asset<Material> terrainMaterial, terrainMaterial_LodLevel_1, terrainMaterial_LodLevel_2;
  Asset<Material> roadMaterial, roadMaterial_LodLevel_1;
  Color terrainColor_Ground, terrainColor_Vertical;
  Erosion erosion;
  SurfaceMaterialType defaultSurfaceMaterial = SurfaceMaterialType::Gravel;

  SlopeType GetSlopeType(Vec3 forward) const;
  // Red on ramps, green on landings, clear elsewhere.
  Color GetSlopeHelperColor(float spline_t) const;
  static std::shared_ptr<Material> SlopeHelperMaterial();
  // Weights of the road's four textures: packed, uphill, soft ground, berm.
  Vec4 GetTrackTextureBlend(float spline_t) const;
  // How far erosion moves a point of the land.
  Vec3 ApplyErosion(Vec3 point, Vec3 normal) const;

  // Gives the road the ground's tint, scale and shine, so that their border doesn't show.
  void SyncRoadAndTerrainMaterials() const;
  // True when they had something to copy.
  static bool SyncMaterialProperty_Float(const Material& mat_from, Material& mat_to,
                                         std::string_view propertyName);
  static bool SyncMaterialProperty_Color(const Material& mat_from, Material& mat_to,
                                         std::string_view propertyName);
};

}  // namespace game
