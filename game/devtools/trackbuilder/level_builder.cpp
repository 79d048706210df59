/*
 * Turns a level recipe into the finished level's data. A full build plans the track, lays it and
 * its land out as scene objects, has them meshed, takes the collision triangles out and writes the
 * rest as the scene text. The trigger rebuild repeats the planning and laying out, but uses the
 * stored collision of the road instead of new geometry and only replaces triggers in the given
 * scene. Both stop on problems before the track is laid out, and otherwise destroy their root and
 * editor objects before returning.
 */
#include "game/devtools/trackbuilder/level_builder.h"

#include <algorithm>

#include "engine/core/layers.h"
#include "game/devtools/trackbuilder/checks/level_checks.h"
#include "game/devtools/trackbuilder/land/terrain_author.h"
#include "game/devtools/trackbuilder/level_mesher.h"
#include "game/devtools/trackbuilder/occlusion_gatherer.h"
#include "game/devtools/trackbuilder/parametric_collider.h"
#include "game/devtools/trackbuilder/road/wooden_ramps.h"
#include "game/devtools/trackbuilder/scene_writer.h"
#include "game/devtools/trackbuilder/scenery.h"
#include "game/devtools/trackbuilder/track_author.h"
#include "game/devtools/trackbuilder/track_dressing.h"
#include "game/devtools/trackbuilder/track_editor.h"
#include "game/devtools/trackbuilder/track_mesh_generator.h"
#include "game/devtools/trackbuilder/trigger_replacer.h"
#include "game/race/track/level_geometry.h"

namespace game {
namespace {

// Moves the triangles of an object's collider out of the scene, which can't hold them.
void TakeShape(Object& solid, RiddenShapes::Triangles& shape) {
  const auto& collider = *solid.Find<MeshCollider>();
  // Several shapes share one vertex list, so indices shift by what is already there: with 100
  // vertices present, index 2 becomes 102.
  int first = static_cast<int>(shape.vertices.size());
  for (Vec3 vertex : collider.Vertices()) shape.vertices.push_back(solid.ToWorld(vertex));
  for (int index : collider.Triangles()) shape.indices.push_back(first + index);
  solid.DestroyNow();
}

void TakeRiddenShapes(Object& root, Object& editor, RiddenShapes& ridden) {
  // Blocks go before the colliders are gathered, so that none of theirs reach the ridden shapes.
  for (Object* block : OcclusionGatherer::FindBlocks(root)) block->DestroyNow();
  for (MeshCollider* collider : root.FindAllInChildren<MeshCollider>(true)) {
    bool road = collider->object().layer() == Layers::Find(TrackMeshGenerator::TRACK_LAYER);
    TakeShape(collider->object(), road ? ridden.strip : ridden.obstacles);
  }
  for (auto* ramp : editor.FindAllInChildren<ParametricBezierCollider>(true))
    if (ramp->meshColliderRoot) TakeShape(*ramp->meshColliderRoot, ridden.ground);
}

// Everything that is seen, and the ground in the world.
LevelFurnishing MakeLandscape(const LevelRecipe& recipe, const LevelLook& look, Object& root, Object& editor,
                              BuiltLevel& level) {
  LevelBlocks blocks;
  MeshRoad(root, look, level.seen, blocks, level.ridden.ground);
  MeshLand(look, level.seen, blocks);
  MeshWater(look, level.seen);
  MeshSkyline(look.style, recipe.seed, level.seen);
  Scenery scenery(look, blocks, level.seen);
  DressTrack(level.plan, *editor.Find<TrackRootSpline>(), look.style, recipe.seed, scenery);
  DressRoute(recipe.traffic, look.landscape, scenery);
  BuildWoodenRamps(editor, scenery);
  scenery.Scatter(level.plan, recipe.seed);
  JoinSurfaces(level.seen);

  bool fords =
      std::ranges::count(level.plan.pavings, SurfaceMaterialType::Water, &PlannedPaving::material) > 0;
  // Must come before scenery.Life() is read below, or the water would be missing from the
  // furnishing. A water paving or a water level in the landscape is enough by itself.
  if (fords || look.landscape.WaterLevel() != Landscape::kDry) scenery.AddLife("water", {});
  LevelFurnishing furnishing{.life = scenery.Life(), .route = look.landscape.Route()};
  furnishing.grass = SowGrass(look, *editor.Find<SplineFollower>(), scenery, recipe.seed);
  for (const auto& kind : look.style.grass.variants) furnishing.grassKinds.push_back(kind.unit);
  return furnishing;
}

// Who falls into a flooded gap is lost when he meets the water, with a splash.
void FloodGaps(TrackPlan& plan, float waterLevel) {
  constexpr float kShallowest = 0.2f, kAboveWater = 0.35f;  // metres
  for (PlanZone& zone : plan.zones) {
    bool flooded = std::ranges::any_of(plan.keys, [&](const PlanKey& key) {
      return key.x > zone.start && key.x < zone.end && key.position.y < waterLevel - kShallowest;
    });
    // The top is only ever lowered: with water at 2, a key below 1.8 floods the zone, and a top of
    // 5 drops to 2.35 while one of 1 stays.
    if (zone.kind == PlanZone::Kind::Kill && flooded) zone.top = std::min(zone.top, waterLevel + kAboveWater);
  }
}

}  // namespace

BuiltLevel BuildLevel(const LevelRecipe& recipe, std::vector<LevelProblem>& problems) {
  BuiltLevel level;
  level.plan = PlanTrack(recipe, problems);
  LandscapeStyle style = ReadLandscape(recipe.landscape, problems);
  // The plan is checked only when reading has left no problems; entries the caller already had in
  // the list count too.
  if (problems.empty()) CheckPlan(recipe, level.plan, problems);
  if (!problems.empty()) return level;

  Landscape landscape(level.plan, style, recipe.seed, recipe.traffic != PassingTraffic::None);
  // Needs the landscape's water level, and comes before AuthorTrack so that the plan handed on has
  // the lowered zones.
  FloodGaps(level.plan, landscape.WaterLevel());
  Object& editor = AuthorTrack(level.plan, recipe, style);
  AuthorTerrain(level.plan, landscape, *editor.Find<TrackTerrainContour>());
  auto& generator = *editor.Find<TrackMeshGenerator>();
  Object& root = *generator.CreateGeometry();
  // The list is empty at this point, so replacing it loses nothing. Problems found here don't stop
  // the build.
  problems = generator.problems;

  LevelLook look{level.plan, style, landscape, *generator.Properties()};
  LevelFurnishing furnishing = MakeLandscape(recipe, look, root, editor, level);
  // Comes after the ramps are built from the editor's objects and before the scene is written,
  // because it destroys the objects whose shapes it takes.
  TakeRiddenShapes(root, editor, level.ridden);
  AddSurfaces(root, level.plan, style, landscape);
  root.Add<LevelGeometry>().file = "generated/levels/" + recipe.id;

  // Finds a point on the track from x alone, with y and z at 0, and needs the editor, which is
  // destroyed below.
  auto placeAt = [&](float x) {
    SplineFollower::SplineReadout at;
    editor.Find<SplineFollower>()->Read({x, 0, 0}, at);
    return at.point;
  };
  furnishing.start = placeAt(level.plan.startX);
  for (const auto& [x, name] : level.plan.lessons) furnishing.lessons.push_back({placeAt(x), name});
  level.scene = WriteLevelScene(recipe, root, furnishing);
  root.DestroyNow();
  editor.DestroyNow();
  return level;
}

std::string RebuildTriggers(const LevelRecipe& recipe, const RiddenShapes& ridden, const std::string& scene,
                            std::vector<LevelProblem>& problems) {
  TrackPlan plan = PlanTrack(recipe, problems);
  LandscapeStyle style = ReadLandscape(recipe.landscape, problems);
  // The caller gets the scene back unchanged, and no track has been laid out that would need
  // destroying.
  if (!problems.empty()) return scene;
  Landscape landscape(plan, style, recipe.seed, recipe.traffic != PassingTraffic::None);
  FloodGaps(plan, landscape.WaterLevel());
  Object& editor = AuthorTrack(plan, recipe, style);
  AuthorTerrain(plan, landscape, *editor.Find<TrackTerrainContour>());

  // The level as it stands, without all that is only seen.
  Object& root = Object::Make("LevelGeometry");
  root.tag = TrackEditor::GAMEOBJECT_LEVEL_TAG;
  root.Add<TrackRoot>();
  Object& road = Object::Make("LevelMainSpline", &root);
  road.Add<TrackRootSpline>().CopyFrom(*editor.Find<TrackRootSpline>());
  road.Add<SplineFollower>();
  // Stands in for the road's geometry while the triggers are made; it is removed again before
  // ReplaceTriggers gets the root.
  Object::Make("MainCollision", &root)
      .Add<MeshCollider>()
      .SetMesh(ridden.strip.vertices, ridden.strip.indices);
  Object::Make(TriggerReplacer::GAMEOBJECT_NAME_GAMEPLAY_TRIGGERS, &root);

  auto& generator = *editor.Find<TrackMeshGenerator>();
  generator.RegenerateTriggers();
  problems = generator.problems;
  for (MeshCollider* solid : root.FindAllInChildren<MeshCollider>(true)) solid->object().DestroyNow();
  std::string changed = ReplaceTriggers(scene, root);
  // An empty text tells the caller that it failed. The message is added after the generator's
  // problems are assigned, which would otherwise wipe it out.
  if (changed.empty()) problems.emplace_back().text = "the road has changed; build the whole level";
  root.DestroyNow();
  editor.DestroyNow();
  return changed;
}

}  // namespace game
