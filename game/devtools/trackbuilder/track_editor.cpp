/*
 * Sets up an object for authoring a track and finds the generated level in the scene, both by way
 * of object tags.
 */
#include "game/devtools/trackbuilder/track_editor.h"

#include <algorithm>

#include "engine/core/auto_disable.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"

namespace game {
COMPONENT(TrackEditor);

void TrackEditor::Reset() {
  object().SetPose({}, {});
  object().SetLocalScale({1, 1, 1});
  object().name = object().tag = "TrackEditor";
  auto& spline = object().Add<TrackRootSpline>();
  object().Add<TrackTerrainContour>();
  spline.CreateInitial({1, 0, 0}, 10);
  spline.CreateInitialTerrainSlices();
  // An existing holder is kept with whatever lies below it, so resetting the track doesn't add a
  // second one.
  if (!Scenes::FindTagged("Triggers").empty()) return;
  Object& triggers = Object::Make("Triggers");
  triggers.tag = "Triggers";
  triggers.SetLayer("Triggers");
  // Only their copies in track space are for riding, but the designer must see them now.
  triggers.Add<AutoDisableSelfOnStart>();
  triggers.SetActive(true);
}

Object* TrackEditor::FindTrackRootObject() {
  std::vector<Object*> levels, roots;
  // A generated level is switched off until somebody wants to ride it.
  auto gather = [&](auto& self, Object& object) -> void {
    if (object.tag == GAMEOBJECT_LEVEL_TAG) levels.push_back(&object);
    for (Object* child : object.Children()) self(self, *child);
  };
  for (Object* root : Scenes::AllRoots()) {
    size_t before = levels.size();
    gather(gather, *root);
    if (levels.size() > before) roots.push_back(root);
  }
  if (levels.empty()) Log::Info("TrackEditor", "No existing level root object found.");
  // A single tagged object is returned even if it sits below an untagged root. With several, the
  // answer is the first root that is tagged or has a tagged descendant. One generated level tags
  // many of its own objects, so the warning counts roots instead.
  if (levels.size() <= 1) return levels.empty() ? nullptr : levels.front();
  if (roots.size() > 1)
    Log::Warning(
        "TrackEditor",
        "More than one track root object found in scene. Ensure that there is only one unique track root "
        "object.");
  return roots.front();
}

}  // namespace game
