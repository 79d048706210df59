#include "game/devtools/trackbuilder/level_builder.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/devtools/trackbuilder/level_checks.h"
#include "game/devtools/trackbuilder/level_mesher.h"
#include "game/devtools/trackbuilder/scene_writer.h"
#include "game/devtools/trackbuilder/scenery.h"
#include "game/devtools/trackbuilder/terrain_author.h"
#include "game/devtools/trackbuilder/track_author.h"
#include "game/devtools/trackbuilder/track_dressing.h"
#include "game/devtools/trackbuilder/track_mesh_generator.h"
#include "game/devtools/trackbuilder/wooden_ramps.h"
#include "game/race/track/level_geometry.h"

namespace game {
namespace {

// The road as finely as it is seen, and the land beside it.
void CollectGround(const LevelLook& look, const LevelBlocks& blocks, const SeenShapes& seen,
                   RiddenShapes::Triangles& ground) {
  for (size_t i = 0; i < blocks.roadEnds.size(); ++i) {
    const SeenShapes::Block& block = seen.blocks[blocks.firstRoad + i];
    for (size_t detail : {0, 1})
      for (const SeenShapes::Surface& surface : block.details[detail].surfaces) {
        if (surface.material != (detail == 0 ? look.roadMaterial : look.groundMaterial)) continue;
        int first = static_cast<int>(ground.vertices.size());
        ground.vertices.insert(ground.vertices.end(), surface.positions.begin(), surface.positions.end());
        for (uint32_t index : surface.indices) ground.indices.push_back(first + static_cast<int>(index));
      }
  }
}

}  // namespace

BuiltLevel BuildLevel(const LevelRecipe& recipe, std::vector<LevelProblem>& problems) {
  BuiltLevel level;
  level.plan = PlanTrack(recipe, problems);
  LandscapeStyle style = ReadLandscape(recipe.landscape, problems);
  if (!problems.empty()) return level;

  Object& editor = AuthorTrack(level.plan, recipe.seed);
  auto& spline = *editor.Find<TrackRootSpline>();
  Object& root = TrackMeshGenerator().CreateGeometry(editor, level.plan, level.ridden);
  AddSurfaces(root, level.plan, style);
  root.Find<TrackRoot>()->lodColor_Ground = style.ground;
  root.Find<TrackRoot>()->lodColor_Vertical = style.steep;
  root.Add<LevelGeometry>().file = "generated/levels/" + recipe.id;

  Landscape landscape(level.plan, style, recipe.seed, recipe.traffic != PassingTraffic::None);
  auto& contour = *editor.Find<TrackTerrainContour>();
  AuthorTerrain(level.plan, landscape, contour);
  LevelLook look{style, landscape, recipe.landscape + "Road", recipe.landscape + "Ground"};
  LevelBlocks blocks;
  MeshRoad(CrossSections(spline, *editor.Find<TrackProperties>()).Sweep(contour), look, level.seen, blocks);
  MeshLand(look, level.seen, blocks);
  MeshWater(look, level.seen, blocks);
  Scenery scenery(look, blocks, level.seen);
  CollectGround(look, blocks, level.seen, level.ridden.ground);
  scenery.Scatter(level.plan, recipe.seed, problems);
  std::vector<TrackLamp> lamps = DressTrack(level.plan, spline, recipe.seed, scenery);
  DressRoute(recipe.traffic, landscape, scenery);
  BuildWoodenRamps(editor, scenery, level.ridden.ground);
  JoinDistant(level.seen, look);

  CheckLevel(recipe, level.plan, level.ridden, *root.Find<TrackRoot>(), problems);
  auto placeAt = [&](float x) {
    SplineFollower::SplineReadout at;
    editor.Find<SplineFollower>()->Read({x, 0, 0}, at);
    return at.point;
  };
  std::vector<std::pair<Vec3, std::string>> lessons;
  for (const auto& [x, name] : level.plan.lessons) lessons.push_back({placeAt(x), name});
  std::vector<FeedbackArea> areas =
      GenerateFeedbackAreas(level.plan, spline, root.Find<TrackRoot>()->features);
  level.scene =
      WriteLevelScene(recipe, root, areas, lessons, lamps, landscape.Route(), placeAt(level.plan.startX));
  root.DestroyNow();
  editor.DestroyNow();
  return level;
}

}  // namespace game
