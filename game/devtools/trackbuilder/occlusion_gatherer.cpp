/*
 * Sizes the level's OcclusionArea from the bounds of its generated terrain. Gather finds the
 * blocks under the track's root, and ProcessBlock joins the bounds of their renderers into the
 * static levelBounds. Blocks that lack a terrain side or its renderers are skipped with a warning,
 * so the box covers the complete ones.
 */
#include "game/devtools/trackbuilder/occlusion_gatherer.h"

#include "engine/core/log.h"
#include "engine/render/renderer.h"
#include "game/devtools/trackbuilder/track_editor.h"
#include "game/race/track/level_geometry.h"

namespace game {
namespace {
constexpr const char* kTag = "OcclusionGatherer";
}

void OcclusionGatherer::Gather() {
  Object* root = TrackEditor::FindTrackRootObject();
  if (!root) return Log::Warning(kTag, "No root object found. Aborting occlusion gathering");
  std::vector<Object*> blocks = FindBlocks(*root);
  if (blocks.empty()) return Log::Warning(kTag, "No level blocks found. Aborting occlusion gathering");
  Log::Info(kTag, "Found (" + std::to_string(blocks.size()) + ") level blocks");
  // Static, so it still holds the result of an earlier run, and joining could only make that
  // larger.
  levelBounds = {};
  for (const Object* block : blocks) ProcessBlock(*block);
  // When each block was skipped, the area shrinks to a point at the origin.
  if (levelBounds.Empty()) levelBounds.Add(Vec3{});

  auto* area = root->Find<OcclusionArea>();
  // Reusing the area keeps repeated runs from piling up more of them.
  if (!area) area = &root->Add<OcclusionArea>();
  // Cameras keep away from the land's rim, but rise above it.
  constexpr Vec3 kOfExtents{1.9f, 2.25f, 1.75f};
  // Land of 200 by 20 by 200 m gets a box of 190 by 22.5 by 175 m around the same centre.
  area->center = levelBounds.Center();
  area->size = levelBounds.Size() / 2 * kOfExtents;
}

std::vector<Object*> OcclusionGatherer::FindBlocks(const Object& rootObject) {
  // A copy, so the erasing below leaves the object's real children alone.
  std::vector<Object*> blocks = rootObject.Children();
  std::erase_if(blocks, [](const Object* child) { return child->name != "Block"; });
  return blocks;
}

void OcclusionGatherer::ProcessBlock(const Object& block) {
  const Object *foreground = block.Child("Foreground Terrain"),
               *background = block.Child("Background Terrain");
  if (!foreground || !background)
    return Log::Warning(kTag, "Incomplete block found (Missing Generated Objects)");
  if (!foreground->FindInChildren<MeshRenderer>(true) || !background->FindInChildren<MeshRenderer>(true))
    return Log::Warning(kTag, "Incomplete block found (Missing MeshRenderers)");
  for (const Object* side : {foreground, background})
    for (const auto* renderer : side->FindAllInChildren<MeshRenderer>(true))
      ExpandOcclusionBounds(renderer->WorldBounds());
}

void OcclusionGatherer::ExpandOcclusionBounds(const Bounds& bounds) { levelBounds.Join(bounds); }

}  // namespace game
