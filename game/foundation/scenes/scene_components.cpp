/*
 * Destroys or switches objects at creation or after a delay, and keeps a map from tags to objects.
 * SearchableSceneObject enters itself there at creation and leaves at destruction, so Find needs
 * no walk through the scene.
 */
#include "game/foundation/scenes/scene_components.h"

#include "engine/core/object.h"
#include "game/foundation/routine_runner.h"

namespace game {

COMPONENT(DevelopmentObject);
COMPONENT(Destroyer);
COMPONENT(FlagObjectToggler);
COMPONENT(SearchableSceneObject);

using engine::Object;
using engine::Ref;

void DevelopmentObject::OnCreated() { object().Destroy(); }

void Destroyer::OnStarted() {
  RoutineRunner::WaitAndDoAction(*this, waitTime, [this] { object().Destroy(); });
}

void FlagObjectToggler::CheckFlags() {
  // For an object in several enabled entries the last one decides; within one entry, deactivation
  // wins.
  for (const FlagObjects& entry : flagObjects) {
    if (entry.flag == Flags::Undefined || !Flags::IsFlagEnabled(entry.flag)) continue;
    for (const Ref<Object>& shown : entry.objectsToActivate)
      if (shown) shown->SetActive(true);
    for (const Ref<Object>& hidden : entry.objectsToDeactivate)
      if (hidden) hidden->SetActive(false);
  }
}

namespace {
engine::OrderedMap<std::string, Ref<Object>> searchable;
}

Object* SearchableSceneObject::Find(std::string_view tag) {
  const Ref<Object>* found = searchable.Find(tag);
  return found ? found->Get() : nullptr;
}

void SearchableSceneObject::OnCreated() {
  if (!searchTag.empty() && !searchable.Contains(searchTag)) searchable[searchTag] = object();
}

void SearchableSceneObject::OnDestroyed() {
  // An object whose tag was already taken was never listed, so it must not remove the first one's
  // entry.
  if (Find(searchTag) == &object()) searchable.Erase(searchTag);
}

}  // namespace game
