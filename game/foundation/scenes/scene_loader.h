#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/routine.h"
#include "engine/core/scene.h"
#include "game/foundation/scenes/loading_source.h"

namespace game {

// Loads a scene at once and tells those who listen first.
class SceneManagementWrapper {
 public:
  static void ChangeScene(std::string_view sceneName);
  static void ChangeScene(int buildIndex);

  struct SceneHandle {
    bool exists = false;
    int buildIndex = -1;  // its place in content/scenes.xml; tracks have none
    Scene* loaded = nullptr;
  };
  static SceneHandle GetSceneByName(std::string_view sceneName);
};

// Who wants to hear of scene changes: when one starts, and one frame after the active scene has changed.
class SceneChangeListener {
 public:
  // A listener is an owner with a function or a lambda. Adding it again changes nothing; it is forgotten with
  // its owner.
  using Callback = std::function<void(const std::string& sceneName)>;
  static void Initialize();
  static std::string GetCurrentSceneName();
  static void AddSceneChangeStartedListener(engine::Component& owner, Callback callback);
  static void AddSceneChangedListener(engine::Component& owner, Callback callback);
  // Without a callback, all of that owner.
  static void RemoveSceneChangeStartedListener(engine::Component& owner, const Callback& callback = {});
  static void RemoveSceneChangedListener(engine::Component& owner, const Callback& callback = {});
  static void ChangeSceneStarted(const std::string& sceneName);
};

// Moves between menu, map and race tracks behind the loading screen, by way of an empty scene so that the old
// one is gone before the new one comes. One load at a time: a second wish for the same scene joins it, one
// for another takes its place.
class SceneLoader : public engine::Component {
 public:
  FIELDS(SceneLoader)
  static void LoadMainMenu(LoadingSource source);
  static void LoadMap(LoadingSource source);
  static void LoadGameplay(std::string_view trackName);
  // Without sound and loading screen. Ends when the scene stands; abandoned when it never will.
  static engine::Routine task_LoadSceneAsync(engine::Component& host, std::string trackName, float delay,
                                             std::function<void()> callback_OnSceneLoaded = {});

  // Reads a scene's files beside other work, for a load that will come.
  static void Prepare(std::string_view sceneName);
  // The game starts anew: the load that is on its way must not arrive in it.
  static void Cancel();

  static bool IsMainMenuLoaded();
  static bool IsTutorialLoaded();
  static bool IsBootstrapLoaded();  // and nothing else
  static bool IsMapSceneLoaded();
  static bool SceneLoading();

  void OnCreated() override;

 private:
  struct Trip {
    std::string destination;
    bool arrived = false, cancelled = false;
  };
  Routine task_Travel(std::shared_ptr<Trip> trip, float delay);
  void Load(LoadingSource source, std::string sceneName, float delay);
  engine::Routine task_LoadSceneAsync_Impl(std::string sceneName, float delay,
                                           std::function<void()> onLoaded);

  static inline Ref<SceneLoader> instance_;
  std::shared_ptr<Trip> trip_;  // none while nothing loads
  Routine travel_;
};

// Stands in "LoadingScene": gives the memory of the scene before back to the system.
class LoadingSceneHelper : public engine::Component {
 public:
  FIELDS(LoadingSceneHelper)
  void OnCreated() override;
};

}  // namespace game
