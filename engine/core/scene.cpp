/*
 * Answers questions about scenes and their objects, and passes requests for change to the World,
 * which holds the loaded scenes, the load queue and the active scene. Load and LoadAsync both end
 * in BeginLoad, which queues the load or marks it failed at once; only LoadAsync starts reading
 * ahead. The finders walk the trees depth first from AllRoots, where persistent objects come last,
 * so a match in a loaded scene is met before a persistent one.
 */
#include "engine/core/scene.h"

#include <algorithm>

#include "engine/core/scene_reader.h"
#include "engine/core/world.h"

namespace engine {

Event<Scene&, LoadMode> Scenes::loaded;
Event<std::string, std::string> Scenes::activeChanged;

static std::shared_ptr<SceneLoad> BeginLoad(std::string_view name, LoadMode mode,
                                            std::optional<Reading> files) {
  auto load = std::make_shared<SceneLoad>();
  load->name = name;
  load->mode = mode;
  if (SceneReader::SceneExists(name)) {
    World::Get().QueueLoad({load, std::move(files)});
  } else {
    Log::Error("Scenes", "there is no scene '" + std::string(name) + "'");
    // Both flags are set, since whoever awaits the load looks at done and would otherwise wait
    // without end.
    load->failed = load->done = true;
  }
  return load;
}

std::shared_ptr<SceneLoad> Scenes::LoadAsync(std::string_view name, LoadMode mode) {
  return BeginLoad(name, mode, SceneReader::ReadAheadFor(name));
}

void Scenes::Load(std::string_view name, LoadMode mode) { BeginLoad(name, mode, std::nullopt); }

void Scenes::Load(int index) { Load(NameOf(index)); }

void Scenes::CancelLoads() { World::Get().CancelLoads(); }

Scene& Scenes::Active() { return World::Get().ActiveScene(); }

bool Scenes::SetActive(std::string_view name) {
  Scene* scene = Find(name);
  if (!scene) return false;
  // Copied before the switch, as the event needs the old name. Choosing a scene of the same name
  // raises no event.
  std::string previous = Active().name();
  World::Get().active = scene;
  if (previous != name) activeChanged(previous, std::string(name));
  return true;
}

int Scenes::Count() { return static_cast<int>(World::Get().scenes.size()); }
// at checks the range: a negative index becomes a huge size_t and throws std::out_of_range, like
// one past the end.
Scene& Scenes::At(int index) { return *World::Get().scenes.at(static_cast<size_t>(index)); }

Scene* Scenes::Find(std::string_view name) {
  for (std::unique_ptr<Scene>& scene : World::Get().scenes)
    if (scene->name() == name) return scene.get();
  return nullptr;
}

std::string Scenes::NameOf(int index) {
  const std::vector<std::string>& names = SceneReader::SceneNames();
  return index >= 0 && index < static_cast<int>(names.size()) ? names[static_cast<size_t>(index)] : "";
}

int Scenes::IndexOf(std::string_view name) {
  const std::vector<std::string>& names = SceneReader::SceneNames();
  auto found = std::find(names.begin(), names.end(), name);
  return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

void Scenes::Keep(Object& object) {
  object.SetParent(nullptr);
  World& world = World::Get();
  // An object already there must not be added again, or AllRoots would list it twice.
  if (&object.scene() == &world.persistent) return;
  std::erase(object.scene_->roots_, &object);
  object.SetScene(world.persistent);
  world.persistent.roots_.push_back(&object);
}

Object& Scenes::Persistent(std::string_view name) {
  for (Object* root : World::Get().persistent.roots_)
    if (root->name == name) return *root;
  Object& object = Object::Make(std::string(name));
  Keep(object);
  return object;
}

std::vector<Object*> Scenes::AllRoots() {
  // The result is a copy, so the scenes' own lists may change while a caller walks it.
  World& world = World::Get();
  std::vector<Object*> roots;
  for (std::unique_ptr<Scene>& scene : world.scenes)
    roots.insert(roots.end(), scene->Roots().begin(), scene->Roots().end());
  roots.insert(roots.end(), world.persistent.Roots().begin(), world.persistent.Roots().end());
  return roots;
}

Object* Scenes::FindObject(std::string_view nameOrPath, bool withInactive) {
  size_t slash = nameOrPath.find('/');
  std::string_view first = nameOrPath.substr(0, slash);
  auto search = [&](auto& self, Object& object) -> Object* {
    // Turning back here skips everything below an inactive object as well.
    if (!withInactive && !object.IsActive()) return nullptr;
    if (object.name == first) {
      // For "Door/Handle" the walk looks for a Door and asks it for its child Handle. A Door
      // without one doesn't end the search, which goes on among its children and the remaining
      // objects.
      Object* found = slash == std::string_view::npos ? &object : object.Child(nameOrPath.substr(slash + 1));
      if (found && (withInactive || found->IsActive())) return found;
    }
    for (Object* child : object.Children())
      if (Object* found = self(self, *child)) return found;
    return nullptr;
  };
  for (Object* root : AllRoots())
    if (Object* found = search(search, *root)) return found;
  return nullptr;
}

std::vector<Object*> Scenes::FindTagged(std::string_view tag) {
  std::vector<Object*> all;
  auto search = [&](auto& self, Object& object) -> void {
    if (!object.IsActive()) return;
    if (object.tag == tag) all.push_back(&object);
    for (Object* child : object.Children()) self(self, *child);
  };
  for (Object* root : AllRoots()) search(search, *root);
  return all;
}

}  // namespace engine
