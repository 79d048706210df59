/*
 * Builds the rideable level from the authored spline. CreateGeometry turns the spline into terrain
 * slices, cuts them into blocks with meshes, and adds a collision strip, a copy of the spline, the
 * triggers and the TrackRoot with the race's settings. RegenerateTriggers is the short way: it
 * replaces triggers and feedback marks in the existing level, working from the spline stored
 * there, and falls back to CreateGeometry if something it needs is absent. The geometric steps
 * read their settings through a shared instance that is set only while CreateGeometry runs.
 */
#include "game/devtools/trackbuilder/track_mesh_generator.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "engine/core/scene.h"
#include "game/devtools/trackbuilder/checks/level_validity_checker.h"
#include "game/devtools/trackbuilder/land/terrain_patch.h"
#include "game/devtools/trackbuilder/occlusion_gatherer.h"
#include "game/devtools/trackbuilder/road/track_features.h"
#include "game/devtools/trackbuilder/track_editor.h"
#include "game/devtools/trackbuilder/trigger_replacer.h"

namespace game {
COMPONENT(TrackMeshGenerator);

namespace {

using Internals = MeshGeneratorInternals;

// Tells the geometric steps whose settings count, for as long as it lives.
struct Run {
  // Clearing the rejections here lets LogOutRejections report this run alone. The destructor
  // resets the instance on the early return too, so no later step meets a stale generator.
  explicit Run(TrackMeshGenerator& generator) {
    Internals::meshGeneratorInstance = generator;
    Internals::rejections.clear();
  }
  ~Run() { Internals::meshGeneratorInstance = nullptr; }
};

}  // namespace

void TrackMeshGenerator::LogVerbose(const std::string& text, LogLevel level) {
  if (useVerboseLogging) level == LogLevel::Info ? Log::Info(TAG, text) : Log::Warning(TAG, text);
}

// Every part carries the level tag, not just the root. Code that searches by tag must expect many
// hits for one level.
Object& TrackMeshGenerator::MakeObject(std::string name, Object& parent, const char* layer) {
  Object& made = Object::Make(std::move(name), &parent);
  made.tag = TrackEditor::GAMEOBJECT_LEVEL_TAG;
  made.SetLayer(layer);
  return made;
}

Object* TrackMeshGenerator::CreateGeometry() {
  auto started = std::chrono::steady_clock::now();
  Log::Info(TAG, "Begin Mesh generation");
  Run run(*this);
  TrackRootSpline& spline = *MainTrackSpline();
  const TrackProperties& properties = *Properties();
  TerrainContour()->BeginLevelGenerate();
  TrackFeatureGenerator::GenerateFeatures(spline, properties);
  Slices slices = CreateSlices();
  if (slices.empty()) return nullptr;
  std::vector<Slices> blocks = SplitIntoBlocks(std::move(slices));

  // The old level goes only once there are slices for a new one; a spline that yields none leaves
  // it standing.
  ClearExistingLevel();
  // Switched off, so that none of its components goes to work here.
  Object& level = Object::Make("LevelGeometry", nullptr, false);
  level.tag = TrackEditor::GAMEOBJECT_LEVEL_TAG;
  CreateBlocks(level, std::move(blocks));
  CreateCollisionGeometry(MakeObject("MainCollision", level, TRACK_LAYER), spline);
  Object& line = MakeObject("LevelMainSpline", level);
  // The level keeps its own copy, which RegenerateTriggers later reads in place of the spline
  // being edited.
  line.Add<TrackRootSpline>().CopyFrom(spline);
  line.Add<SplineFollower>();
  TriggerReplacer().Run(level, spline);
  if (auto* feedback = object().Find<ControlFeedbackGenerator>())
    feedback->GenerateFeedbackAreas(level, spline);

  auto& root = level.Add<TrackRoot>();
  // This list is static and holds the last analysis, so GenerateFeatures has to run earlier in
  // this method.
  root.features = TrackFeatureGenerator::generatedFeatures;
  root.collideCameraToTerrain = properties.enableCameraTerrainCollision;
  root.lodColor_Ground = properties.terrainColor_Ground;
  root.lodColor_Vertical = properties.terrainColor_Vertical;
  CalculateKillPlane(spline, root);

  Internals::LogOutRejections();
  problems = LevelValidityChecker::VerifyCommonErrors();
  OcclusionGatherer::Gather();
  std::chrono::duration<double> took = std::chrono::steady_clock::now() - started;
  char done[64];
  std::snprintf(done, sizeof done, "Done! Generation took (%.2f) seconds.", took.count());
  Log::Info(TAG, done);
  return &level;
}

// The whole track, textured and eroded.
Internals::Slices TrackMeshGenerator::CreateSlices() {
  const TrackRootSpline& spline = *MainTrackSpline();
  TrackTerrainContour& contour = *TerrainContour();
  if (spline.CurveCount() == 0) {
    Log::Warning(TAG, "No spline data to extrude mesh");
    return {};
  }
  contour.SynchronizePositions(spline);
  Slices slices;
  // Every third control point is a key point; the two between are handles. Tweened slices go in
  // before their key, which keeps the list in track order. If a key yields no slice, the next
  // tween spans the hole: with 3 refused, it runs from 0 to 6.
  for (int i = 0; i < spline.ControlPointCount(); i += 3) {
    float t = spline.GetRelativePoint(i);
    auto key = Internals::CreateKeySlice(spline.points[i], spline.GetDirection(t), spline.GetWidth(t),
                                         spline.GetTilt(t), contour);
    if (!key) continue;
    Internals::DescribeRoad(*key, t);
    if (!slices.empty())
      std::ranges::move(Internals::Tween(slices.back(), *key, contour), std::back_inserter(slices));
    slices.push_back(std::move(*key));
  }
  if (slices.empty()) return {};
  // Texture coordinates and erosion are worked out before the track is split, so both carry on
  // across block borders.
  Internals::CalculateRoadUV(slices, TrackProperties::RoadUVWidth);
  Log::Info(TAG, "First pass done.");
  if (Properties()->erosion.useErosion) {
    Log::Info(TAG, "Preparing erosion pass");
    Internals::CalculateErosion(slices);
    Log::Info(TAG, "Erosion pass done.");
  } else {
    Log::Info(TAG, "Skipped erosion pass");
  }
  return slices;
}

// Neighbouring blocks share a slice.
std::vector<Internals::Slices> TrackMeshGenerator::SplitIntoBlocks(Slices slices) const {
  const TrackRootSpline& spline = *MainTrackSpline();
  std::vector<Slices> blocks(1);
  float start = spline.LengthAt(slices.front().trackSpline_t, 300);
  for (Internals::GeneratedTerrainSlice& slice : slices) {
    float length = spline.LengthAt(slice.trackSpline_t, 300);
    // Expects at least one slice. With a block length of 100 and slices every 40 m, the slice at
    // 120 opens a second block, which starts with a copy of the one at 80. Counting restarts at
    // 120, not 80, so that block runs on to 200 and is longer than the setting.
    if (length - start > static_cast<float>(terrainBlockLength)) {
      // A copy, because CreateBlocks moves each slice into the local space of its own block.
      blocks.push_back({blocks.back().back().Duplicate()});
      start = length;
    }
    blocks.back().push_back(std::move(slice));
  }
  Log::Info(TAG, "Split terrain to (" + std::to_string(blocks.size()) + ") blocks");
  return blocks;
}

void TrackMeshGenerator::CreateBlocks(Object& level, std::vector<Slices> blocks) {
  if (!Properties()->terrainMaterial) Log::Warning(TAG, "No terrain material defined");
  if (!Properties()->roadMaterial) Log::Warning(TAG, "No road material defined");
  Properties()->SyncRoadAndTerrainMaterials();
  patchIndex_ = 0;
  for (Slices& slices : blocks) {
    Object& block = MakeObject("Block", level, TRACK_LAYER_WORLDSPACE);
    Vec3 corner = slices.front().roadVertices[0].position;
    // The block must stand in its place before the slices are converted, since the conversion is
    // relative to it.
    block.SetLocalPosition({corner.x, corner.y, 0});
    for (Internals::GeneratedTerrainSlice& slice : slices) {
      slice.TransformRoadToLocalSpace(block);
      slice.TransformTerrainToLocalSpace(block);
    }
    CreateMeshes(block, slices);
  }
  // Waits for the last block, as a seam needs the patches on both of its sides.
  if (weldNormalSeams) Internals::WeldTerrainPatchSeams(level.FindAllInChildren<TerrainPatch>(true));
}

void TrackMeshGenerator::ClearExistingLevel() {
  for (Object* root : Scenes::AllRoots())
    if (root->tag == TrackEditor::GAMEOBJECT_LEVEL_TAG) root->DestroyNow();
}

void TrackMeshGenerator::CreateCollisionGeometry(Object& root, TrackRootSpline& mainSpline) const {
  int perMetre = Properties()->colliderSubdivisionLevel;
  if (perMetre < 1)
    return LogVerbose("Subdivision level must be greater than zero. No collider geometry is generated",
                      LogLevel::Warning);
  mainSpline.RecalculateSplineDistance();
  LogVerbose("Track length is (" + std::to_string(mainSpline.splineDistance) + ") meters");
  // A track of 300 m with 2 per metre gives 600 points; even the shortest gets the two that a
  // strip needs.
  int count = static_cast<int>(std::max(2.0f, mainSpline.splineDistance * static_cast<float>(perMetre)));
  std::vector<float> parameters = mainSpline.GetEvenlySpacedPoints(count, 0, 1, 1000);
  if (parameters.empty()) return LogVerbose("Couldn't subdivide collision", LogLevel::Warning);
  // Lips are key points; a strip that cuts their corners would throw bikes off too early.
  for (int i = 0; i < mainSpline.ControlPointCount(); i += 3)
    parameters.push_back(mainSpline.GetRelativePoint(i));
  std::sort(parameters.begin(), parameters.end());
  // A key point that coincides with an even one would add a piece without length. `unique`
  // compares neighbours only, hence the sort.
  parameters.erase(std::unique(parameters.begin(), parameters.end()), parameters.end());
  LogVerbose("Subdividing collision to (" + std::to_string(parameters.size()) + ") points.");

  std::vector<Vec3> vertices;
  std::vector<int> triangles;
  // The strip is the track unrolled: x grows by the distance covered on the ground plane, height
  // is kept, and bends vanish. From (0, 1, 0) to (3, 2, 4) x grows by 5 and y becomes 2.
  Vec3 last = mainSpline.GetPoint(0);
  float x = last.x;
  for (float t : parameters) {
    Vec3 point = mainSpline.GetPoint(t);
    x += Distance(Vec2{last.x, last.z}, Vec2{point.x, point.z});
    last = point;
    int j = static_cast<int>(vertices.size());
    vertices.push_back({x, point.y, -COLLISION_WIDTH / 2});
    vertices.push_back({x, point.y, COLLISION_WIDTH / 2});
    // Each point after the first closes a quad with the pair before it: for j = 2 the triangles
    // are 0, 1, 3 and 0, 3, 2.
    if (j > 0) triangles.insert(triangles.end(), {j - 2, j - 1, j + 1, j - 2, j + 1, j});
  }
  root.Add<MeshCollider>().SetMesh(std::move(vertices), std::move(triangles));
}

void TrackMeshGenerator::CalculateKillPlane(const TrackRootSpline& mainSpline, TrackRoot& trackRoot) {
  trackRoot.hasKillPlane = true;
  // Measured from the lowest extreme of the spline, not of the terrain. The spline must have at
  // least one extreme point, as the minimum of an empty range is undefined.
  trackRoot.killPlane_y = std::ranges::min(mainSpline.ExtremePoints(), {}, &Vec3::y).y - KILL_PLANE_OFFSET;
  Log::Info(TAG, "Kill plane is at (" + TextOf(TypeOf<float>(), &trackRoot.killPlane_y) + ")");
}

void TrackMeshGenerator::RegenerateTriggers() {
  Log::Info(TAG, "Running trigger relocator");
  auto buildAll = [&](void (*log)(std::string_view, std::string_view), const std::string& why) {
    log(TAG, why + " Running full generator...");
    CreateGeometry();
  };
  Object* level = TrackEditor::FindTrackRootObject();
  if (!level) return buildAll(Log::Info, "No generated geometry found.");
  Object* triggers = level->Child(TriggerReplacer::GAMEOBJECT_NAME_GAMEPLAY_TRIGGERS);
  if (!triggers) return buildAll(Log::Info, "Incomplete trigger data in level.");
  // Old triggers and marks go first, or the level would hold them twice. If a later check falls
  // back to the full build, the rest of the level is replaced as well.
  triggers->DestroyNow();
  if (Object* marks = level->Child("ControlFeedback")) marks->DestroyNow();

  std::vector<QBSpline*> splines = level->FindAllInChildren<QBSpline>(true);
  if (splines.empty()) return buildAll(Log::Warning, "No spline data in level.");
  if (splines.size() > 1)
    Log::Warning(TAG,
                 "More than one base bezier in level data. Ensure that there is only one unique bezier in "
                 "level data.");
  auto* spline = dynamic_cast<TrackRootSpline*>(splines.front());
  if (!spline) return;

  TriggerReplacer().Run(*level, *spline);
  if (auto* feedback = object().Find<ControlFeedbackGenerator>()) {
    TrackFeatureGenerator::GenerateFeatures(*spline, *Properties());
    feedback->GenerateFeedbackAreas(*level, *spline);
  }
  if (auto* root = level->Find<TrackRoot>()) {
    root->collideCameraToTerrain = Properties()->enableCameraTerrainCollision;
    CalculateKillPlane(*spline, *root);
  }
  problems = LevelValidityChecker::VerifyCommonErrors();
  Log::Info(TAG, "Done!");
}

}  // namespace game
