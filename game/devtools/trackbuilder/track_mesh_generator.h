#pragma once

#include "engine/core/log.h"
#include "game/devtools/trackbuilder/level_recipe.h"
#include "game/devtools/trackbuilder/mesh_generator_internals.h"
#include "game/devtools/trackbuilder/track_properties.h"
#include "game/race/track/track_root.h"

namespace game {

// Turns the track that is authored on its object into the object "LevelGeometry": blocks of road and land in
// full detail, the strip that bikes ride on, the spline, features and kill plane, and the triggers in track
// space. The level can be ridden once that object is switched on; BuildLevel makes a light one of it.
class TrackMeshGenerator : public Component {
 public:
  static constexpr const char* TAG = "GenerateMesh";
  static constexpr const char *TRACK_LAYER = "Road", *TRACK_LAYER_WORLDSPACE = "RoadWorldSpace";
  static constexpr const char *DEFAULT_LAYER = "Default", *SLOPE_HELPER_LAYER = "DebugVisuals";
  static constexpr float COLLISION_WIDTH = 2;    // metres across the strip that wheels touch
  static constexpr float KILL_PLANE_OFFSET = 2;  // metres below the lowest key point
  static constexpr float HELPER_WIDTH = 0.15f;   // metres to each side of the line that shows the slopes

  FIELDS(TrackMeshGenerator, terrainBlockLength, weldNormalSeams)
  int terrainBlockLength = 20;  // metres, along the track and outwards
  bool weldNormalSeams = true;
  static inline bool useVerboseLogging = true;
  std::vector<LevelProblem> problems;  // what the last run found wrong with the level

  TrackRootSpline* MainTrackSpline() const { return object().Find<TrackRootSpline>(); }
  TrackProperties* Properties() const { return object().Find<TrackProperties>(); }
  TrackTerrainContour* TerrainContour() const { return object().Find<TrackTerrainContour>(); }

  // Replaces the scene's level. Null, and nothing changes, when the track gives no cross-sections.
  Object* CreateGeometry();
  // Only triggers, marks and kill plane, or everything when there is no whole level yet.
  void RegenerateTriggers();

  static void ClearExistingLevel();
  void CreateCollisionGeometry(Object& root, TrackRootSpline& mainSpline) const;
  static void CalculateKillPlane(const TrackRootSpline& mainSpline, TrackRoot& trackRoot);
  // Road, slope helper and land of one block, from slices in its own space (block_meshes.cpp).
  void CreateMeshes(Object& root, MeshGeneratorInternals::Slices& terrainSlices);
  static std::vector<std::shared_ptr<Mesh>> CreateTerrainPatches(
      bool isForeground, const MeshGeneratorInternals::Slices& terrainSlices, int submeshCount,
      const std::string& meshName);
  static void LogVerbose(const std::string& text, LogLevel level = LogLevel::Info);

 private:
  using Slices = MeshGeneratorInternals::Slices;
  static Object& MakeObject(std::string name, Object& parent, const char* layer = DEFAULT_LAYER);
  Slices CreateSlices();
  std::vector<Slices> SplitIntoBlocks(Slices slices) const;
  void CreateBlocks(Object& level, std::vector<Slices> blocks);
  void CreatePatchObjects(Object& container, const std::vector<std::shared_ptr<Mesh>>& meshes,
                          bool isForeground) const;

  int patchIndex_ = 0;  // blocks made so far
};

}  // namespace game
