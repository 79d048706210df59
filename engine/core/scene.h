#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"

namespace engine {

// A tree of objects read from content/scenes/NAME.xml. The scenes' numbers are their order in
// content/scenes.xml; number 0 is the first one the game starts with.
class Scene {
 public:
  const std::string& name() const { return name_; }
  const std::vector<Object*>& Roots() const { return roots_; }

 private:
  friend class Object;
  friend class World;
  friend class Scenes;
  explicit Scene(std::string name) : name_(std::move(name)) {}
  std::string name_;
  std::vector<Object*> roots_;
};

enum class LoadMode { Single, Additive };

// A load that runs over several frames: `co_await Until([load] { return load->done; })`.
struct SceneLoad {
  std::string name;
  LoadMode mode = LoadMode::Single;
  float progress = 0;
  bool done = false;
  bool failed = false;  // done too
};

class Scenes {
 public:
  // Happens between this frame and the next: the old scenes' objects are destroyed, then the new one's
  // created. Unknown names are logged and change nothing.
  static void Load(std::string_view name, LoadMode mode = LoadMode::Single);
  static void Load(int index);
  // The same, spread over frames; never in the calling frame.
  static std::shared_ptr<SceneLoad> LoadAsync(std::string_view name, LoadMode mode = LoadMode::Single);
  static void CancelLoads();  // those of LoadAsync that haven't arrived never will: they fail

  static Scene& Active();
  static bool SetActive(std::string_view name);
  static int Count();  // without the scene of persistent objects
  static Scene& At(int index);
  static Scene* Find(std::string_view name);  // among the loaded ones
  static std::string NameOf(int index);       // of all scenes, loaded or not; "" beyond the list
  static int IndexOf(std::string_view name);  // -1 when there is none

  // After OnCreated and OnEnabled of the scene's objects, before their OnStarted.
  static Event<Scene&, LoadMode> loaded;
  // Name of the previous and of the new active scene.
  static Event<std::string, std::string> activeChanged;

  // The object stays when scenes are replaced.
  static void Keep(Object& object);
  // One per name and process, kept over scene loads; made at the first call.
  static Object& Persistent(std::string_view name);
  // In all loaded scenes, persistent objects included.
  static Object* FindObject(std::string_view nameOrPath, bool withInactive = false);
  static std::vector<Object*> FindTagged(std::string_view tag);
  template <class T>
  static T* FindComponent(bool withInactive = false) {
    for (Object* root : AllRoots())
      if (T* found = root->FindInChildren<T>(withInactive)) return found;
    return nullptr;
  }
  template <class T>
  static std::vector<T*> FindComponents(bool withInactive = false) {
    std::vector<T*> all;
    for (Object* root : AllRoots())
      for (T* found : root->FindAllInChildren<T>(withInactive)) all.push_back(found);
    return all;
  }
  static std::vector<Object*> AllRoots();
};

}  // namespace engine
