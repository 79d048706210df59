#pragma once

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/read_ahead.h"
#include "engine/core/routine.h"
#include "engine/core/scene.h"

namespace engine {

// What the core shares behind its public classes: the scenes, who gets which callback, waiting routines, and
// the things that die at the end of the frame. Not for use outside engine/core.
class World {
 public:
  static World& Get();

  // --- activity of objects
  // Sets "active in the tree" for everything below the roots, then runs the callbacks that follow from it:
  // all OnCreated, then all OnEnabled; or OnDisabled.
  void RefreshActivity(const std::vector<Object*>& roots);
  void Enable(Component& component);
  void Disable(Component& component);
  void Create(Component& component);

  void DestroyNow(Object& object);
  void DestroyComponent(Component& component);
  void QueueDestruction(Object& object) { dying_.push_back(Ref<Object>(object)); }

  // --- phases of a frame
  enum List { Steps, Frames, LateFrames };
  void Start();  // OnStarted of new components
  void Run(List list);
  void ResumeFrameRoutines();
  void ResumeStepRoutines();
  void ResumeEndOfFrameRoutines();
  void EndFrame();  // destruction, scene changes, freeing of memory
  template <class Function>
  void Tell(ComponentType::Callback callback, Function function);

  // --- scenes
  Scene& ActiveScene();
  struct Load {
    std::shared_ptr<SceneLoad> scene;
    std::optional<Reading> files;  // what it waits for; none: it happens at the end of this frame
  };
  void QueueLoad(Load load) { loads_.push_back(std::move(load)); }
  void CancelLoads();
  void UnloadScene(Scene& scene);
  void Clear();  // everything, at the end of the engine

  Scene persistent{"Persistent"};
  std::vector<std::unique_ptr<Scene>> scenes;
  Scene* active = nullptr;
  std::vector<std::unique_ptr<Scene>> oldScenes;  // replaced; their last objects go at the end of the frame

  // --- routines
  double awake = 0;  // real seconds in which the device didn't sleep: what patience is measured by
  void AddWaiting(RoutineState& routine);
  void AddReady(RoutineState& routine);
  void BuryRoutine(std::coroutine_handle<> handle) { deadRoutines_.push_back(handle); }

  // Runs a callback; an exception is logged under the component's class and goes no further.
  template <class Function>
  static void Guard(const Component& component, Function function) {
    try {
      function();
    } catch (const std::exception& error) {
      Log::Error(component.type_->name, error.what());
    } catch (...) {
      Log::Error(component.type_->name, "unknown exception");
    }
  }

 private:
  struct Bucket {
    std::vector<Component*> members;
    size_t gaps = 0;
  };
  void AddTo(List list, Component& component);
  void RemoveFrom(List list, Component& component);
  void DrainReady();
  void ResumeAll(std::vector<RoutineState*>& waiting, bool frameWaits);
  void ProceedWithLoads();
  void LoadNow(SceneLoad& load);

  std::map<int, Bucket> lists_[3];
  std::vector<Ref<Component>> starting_;
  std::vector<Component*> everyone_;  // components that hear of pause, focus or quit
  std::vector<Ref<Object>> dying_;
  std::vector<Object*> deadObjects_;
  std::vector<Component*> deadComponents_;
  std::vector<RoutineState*> frameWaits_, stepWaits_, endWaits_, ready_;
  std::vector<std::coroutine_handle<>> deadRoutines_;
  std::deque<Load> loads_;
};

template <class Function>
void World::Tell(ComponentType::Callback callback, Function function) {
  std::vector<Ref<Component>> listeners(everyone_.begin(), everyone_.end());
  for (const Ref<Component>& listener : listeners)
    if (listener && listener->awake_ && (listener->type_->callbacks & callback))
      Guard(*listener, [&] { function(*listener); });
}

}  // namespace engine
