/*
 * Runs the lives of components, objects, routines and scenes from the lists one World holds.
 * Destruction has two steps: things are first told, unlinked and put on the dead lists, and
 * EndFrame frees them later, so raw pointers held further up the stack stay valid until then.
 * Callbacks run through Guard and may change the very lists being walked, which is why the loops
 * use indices, copies or Refs and test the state again before each call.
 */
#include "engine/core/world.h"

#include <algorithm>

#include "engine/core/scene_reader.h"
#include "engine/core/time.h"

namespace engine {

World& World::Get() {
  // Allocated and never deleted, so destructors of static objects can still reach it while the
  // program exits.
  static World* world = new World;
  return *world;
}

// ---------------------------------------------------------------- activity

void World::Create(Component& component) {
  if (component.created_) return;
  component.created_ = true;
  using CT = ComponentType;
  // Entered before OnCreated runs: if that callback destroys the component, DestroyComponent finds
  // the entry and erases it.
  if (component.type_->callbacks & (CT::Paused | CT::Focus | CT::Quit)) everyone_.push_back(&component);
  Guard(component, [&] { component.OnCreated(); });
}

void World::Enable(Component& component) {
  if (component.awake_ || component.destroyed_) return;
  component.awake_ = true;
  uint32_t callbacks = component.type_->callbacks;
  // The lists are joined before OnEnabled, so a component that disables itself there has valid
  // places to be removed from.
  if (callbacks & ComponentType::PhysicsStep) AddTo(Steps, component);
  if (callbacks & ComponentType::Frame) AddTo(Frames, component);
  if (callbacks & ComponentType::LateFrame) AddTo(LateFrames, component);
  if (!component.started_) {
    // Run skips whatever hasn't started, so components with only frame callbacks must pass through
    // Start as well. One that is disabled and enabled again before Start is queued twice; the
    // second entry is skipped because started_ is set by then.
    constexpr uint32_t needsStart =
        ComponentType::Started | ComponentType::PhysicsStep | ComponentType::Frame | ComponentType::LateFrame;
    if (callbacks & needsStart) starting_.push_back(Ref<Component>(component));
  }
  Guard(component, [&] { component.OnEnabled(); });
}

void World::Disable(Component& component) {
  if (!component.awake_) return;
  component.awake_ = false;
  uint32_t callbacks = component.type_->callbacks;
  if (callbacks & ComponentType::PhysicsStep) RemoveFrom(Steps, component);
  if (callbacks & ComponentType::Frame) RemoveFrom(Frames, component);
  if (callbacks & ComponentType::LateFrame) RemoveFrom(LateFrames, component);
  Guard(component, [&] { component.OnDisabled(); });
}

// First walks the trees, setting flags and collecting components without calling anything, then
// runs the callbacks. These may destroy components or switch objects again, so each entry is a Ref
// and its object's flag is read anew before its turn.
void World::RefreshActivity(const std::vector<Object*>& roots) {
  std::vector<Ref<Component>> woken, slept;
  auto visit = [&](auto& self, Object& object, bool parentActive) -> void {
    bool activeNow = parentActive && object.activeSelf_ && !object.destroyed_;
    // A branch that stays inactive is cut off, but one that stays active is walked again, which
    // finds children added to it. Create and Enable return at once for components that have had
    // their turn.
    if (activeNow == object.activeInTree_ && !activeNow) return;  // nothing below can be active
    object.activeInTree_ = activeNow;
    for (Component* component : object.components_)
      (activeNow ? woken : slept).push_back(Ref<Component>(component));
    for (Object* child : object.children_) self(self, *child, activeNow);
  };
  for (Object* root : roots) visit(visit, *root, !root->parent_ || root->parent_->activeInTree_);

  for (const Ref<Component>& component : slept) {
    if (!component || component->object_->activeInTree_) continue;
    Disable(*component);
    if (component) component->StopRoutines();
  }
  for (const Ref<Component>& component : woken)
    if (component && component->object_->activeInTree_) Create(*component);
  // A second loop, so that OnEnabled can rely on OnCreated having run for the others woken with
  // it.
  for (const Ref<Component>& component : woken)
    if (component && component->enabled_ && component->object_->activeInTree_) Enable(*component);
}

// ---------------------------------------------------------------- destruction

void World::DestroyComponent(Component& component) {
  if (component.destroyed_) return;
  Disable(component);
  component.destroyed_ = true;
  component.StopRoutines();
  if (component.created_) Guard(component, [&] { component.OnDestroyed(); });
  // Stops routines a second time, since OnDestroyed may have started new ones.
  component.StopRoutines();
  std::erase(everyone_, &component);
  component.Forget();
  deadComponents_.push_back(&component);
}

void World::DestroyNow(Object& object) {
  if (std::find(deadObjects_.begin(), deadObjects_.end(), &object) != deadObjects_.end()) return;
  object.destroyed_ = true;
  object.activeSelf_ = false;
  // With activeSelf_ off, this disables the whole subtree while its links still stand, so
  // OnDisabled runs throughout before the first OnDestroyed.
  RefreshActivity({&object});
  std::erase(object.Siblings(), &object);
  object.parent_ = nullptr;
  auto end = [&](auto& self, Object& dead) -> void {
    dead.destroyed_ = true;
    // Goes by index because OnDestroyed may add components and move the vector's storage; those
    // added are destroyed too.
    for (size_t i = 0; i < dead.components_.size(); ++i) DestroyComponent(*dead.components_[i]);
    std::vector<Object*> children = dead.children_;
    for (Object* child : children) self(self, *child);
    dead.Forget();
    deadObjects_.push_back(&dead);
  };
  end(end, object);
}

void World::EndFrame() {
  // Objects queued by callbacks during this loop still die in this frame.
  for (size_t i = 0; i < dying_.size(); ++i)
    if (Object* object = dying_[i].Get()) DestroyNow(*object);
  dying_.clear();
  // Comes before the freeing below, so the objects of a replaced scene are freed in the same call
  // and before their Scene.
  ProceedWithLoads();

  // Each list is moved out before it is walked, because destructors may bury more; later entries
  // wait for the next call. Coroutine frames go first, then components, then objects, so that
  // locals in a frame can still reach their component.
  std::vector<std::coroutine_handle<>> routines = std::move(deadRoutines_);
  deadRoutines_.clear();
  for (std::coroutine_handle<> routine : routines) routine.destroy();
  std::vector<Component*> components = std::move(deadComponents_);
  deadComponents_.clear();
  for (Component* component : components) delete component;
  std::vector<Object*> objects = std::move(deadObjects_);
  deadObjects_.clear();
  for (Object* object : objects) delete object;
  oldScenes.clear();
}

// ---------------------------------------------------------------- callbacks

void World::AddTo(List list, Component& component) {
  Bucket& bucket = lists_[list][component.type_->order];
  component.places_[list] = static_cast<uint32_t>(bucket.members.size());
  bucket.members.push_back(&component);
}

void World::RemoveFrom(List list, Component& component) {
  Bucket& bucket = lists_[list][component.type_->order];
  // Leaves a gap instead of erasing, so that a Run in progress keeps its indices. From A, B, C,
  // removing B leaves A, null, C; Run later packs this to A, C and changes C's place from 2 to 1.
  bucket.members[component.places_[list]] = nullptr;
  ++bucket.gaps;
}

void World::Start() {
  // Components enabled by an OnStarted are appended and start in this same loop. The Ref is copied
  // because the vector may move.
  for (size_t i = 0; i < starting_.size(); ++i) {
    Ref<Component> component = starting_[i];
    if (!component || component->started_) continue;
    if (!component->awake_) continue;  // queued again when it is enabled
    component->started_ = true;
    if (component->type_->callbacks & ComponentType::Started)
      Guard(*component, [&] { component->OnStarted(); });
  }
  starting_.clear();
}

void World::Run(List list) {
  // Lower orders run first, and a callback that adds a bucket doesn't disturb the iterators of a
  // std::map.
  for (auto& [order, bucket] : lists_[list]) {
    size_t count = bucket.members.size();  // those that come meanwhile wait for the next round
    for (size_t i = 0; i < count; ++i) {
      Component* component = bucket.members[i];
      if (!component || !component->started_) continue;
      Guard(*component, [&] {
        switch (list) {
          case Steps:
            return component->OnPhysicsStep();
          case Frames:
            return component->OnFrame();
          case LateFrames:
            return component->OnLateFrame();
        }
      });
    }
    if (bucket.gaps == 0) continue;
    size_t kept = 0;
    for (Component* component : bucket.members) {
      if (!component) continue;
      component->places_[list] = static_cast<uint32_t>(kept);
      bucket.members[kept++] = component;
    }
    bucket.members.resize(kept);
    bucket.gaps = 0;
  }
}

// ---------------------------------------------------------------- routines

void World::AddWaiting(RoutineState& routine) {
  // The queue owns one reference, given back by Release after the routine's turn or in Clear.
  routine.Retain();
  switch (routine.wait.kind) {
    case Wait::Kind::PhysicsStep:
      stepWaits_.push_back(&routine);
      break;
    case Wait::Kind::EndOfFrame:
      endWaits_.push_back(&routine);
      break;
    default:
      frameWaits_.push_back(&routine);
      break;
  }
}

void World::AddReady(RoutineState& routine) {
  routine.Retain();
  ready_.push_back(&routine);
}

void World::DrainReady() {
  for (size_t i = 0; i < ready_.size(); ++i) {
    RoutineState* routine = ready_[i];
    if (!routine->done) routine->Resume();
    routine->Release();
  }
  ready_.clear();
}

void World::ResumeAll(std::vector<RoutineState*>& waiting, bool frameWaits) {
  DrainReady();
  std::vector<RoutineState*> current;
  // Routines that wait again while being resumed land in the emptied list, so none gets two turns
  // in one round.
  current.swap(waiting);
  for (RoutineState* routine : current) {
    bool due = !routine->done;
    if (due && frameWaits) {
      const Wait& wait = routine->wait;
      // Ten steps of 0.1 add up to 0.9999999999999999; without this margin a wait until 1.0 would
      // last a frame longer.
      constexpr double rounding = 1e-6;
      // A wait begun in frame 10 can end in frame 11 at the earliest, even one of zero seconds.
      bool later = Time::frame > routine->waitFrame;
      switch (wait.kind) {
        case Wait::Kind::Seconds:
          due = later && Time::now + rounding >= routine->until;
          break;
        case Wait::Kind::RealSeconds:
          due = later && Time::unscaledNow + rounding >= routine->until;
          break;
        case Wait::Kind::Until:
          if (later) {
            bool holds = false;
            Guard(*routine->owner, [&] { holds = routine->Holds(wait.predicate); });
            // The predicate may have stopped its own routine, which must then only be released. If
            // it threw, holds is still false and the wait goes on.
            if (routine->done) {
              due = false;
              break;
            }
            routine->result = holds;
            // When patience runs out first, the routine resumes with a result of false.
            due = holds || awake + rounding >= routine->until;
          } else {
            due = false;
          }
          break;
        default:
          due = later;
          break;
      }
      if (!due && !routine->done) {
        waiting.push_back(routine);  // keeps its reference
        continue;
      }
    }
    if (due) routine->Resume();
    routine->Release();
    // Routines made ready by this one run before the next waiting one.
    DrainReady();
  }
}

void World::ResumeFrameRoutines() { ResumeAll(frameWaits_, true); }
void World::ResumeStepRoutines() { ResumeAll(stepWaits_, false); }
void World::ResumeEndOfFrameRoutines() { ResumeAll(endWaits_, false); }

// ---------------------------------------------------------------- scenes

Scene& World::ActiveScene() {
  if (!active) {
    scenes.push_back(std::unique_ptr<Scene>(new Scene("")));
    active = scenes.back().get();
  }
  return *active;
}

void World::UnloadScene(Scene& scene) {
  // Walks a copy, since DestroyNow takes each root out of its sibling list. A root already
  // destroyed by an earlier one's callback is found in deadObjects_ and skipped.
  std::vector<Object*> roots = scene.roots_;
  for (Object* root : roots) DestroyNow(*root);
}

void World::CancelLoads() {
  std::erase_if(loads_, [](const Load& load) {
    // Only loads that wait for files are dropped. They are marked done as well as failed, so
    // whoever waits for them doesn't wait forever.
    if (load.files) load.scene->done = load.scene->failed = true;
    return load.files.has_value();
  });
}

// Scenes come in the order in which they were asked for, so one that can't wait brings those before it along.
void World::ProceedWithLoads() {
  constexpr float kReadingShare = 0.9f;  // of a load's progress
  // The count is taken once, so loads asked for by callbacks in LoadNow wait for the next frame.
  for (size_t asked = loads_.size(); asked > 0; --asked) {
    Load& next = loads_.front();
    // With loads A (files), B (none) and C (files), A is loaded without waiting for its files,
    // then B; C alone may wait again.
    bool mayWait =
        std::all_of(loads_.begin(), loads_.end(), [](const Load& load) { return load.files.has_value(); });
    if (mayWait && !next.files->Done()) {
      next.scene->progress = next.files->Progress() * kReadingShare;
      return;
    }
    std::shared_ptr<SceneLoad> scene = std::move(next.scene);
    loads_.pop_front();
    LoadNow(*scene);
  }
}

void World::LoadNow(SceneLoad& load) {
  std::string previous = active ? active->name() : "";
  std::unique_ptr<Scene> scene(new Scene(load.name));
  Scene& added = *scene;
  std::vector<std::unique_ptr<Scene>> replaced;
  if (load.mode == LoadMode::Single) {
    for (std::unique_ptr<Scene>& old : scenes) UnloadScene(*old);
    replaced.swap(scenes);
  }
  scenes.push_back(std::move(scene));
  // Switched before reading and waking, so callbacks that ask for ActiveScene get the new scene.
  // An added scene becomes active only when there is none.
  if (load.mode == LoadMode::Single || !active) active = &added;
  SceneReader reader(added);
  load.failed = !reader.ReadScene(load.name);
  RefreshActivity(added.roots_);
  load.progress = 1;
  Scenes::loaded(added, load.mode);
  if (active == &added) Scenes::activeChanged(previous, added.name());
  // Set last, after the listeners have heard, and also when reading failed; failed tells the two
  // apart.
  load.done = true;
  // Objects of the replaced scenes are freed at the end of the frame and still name their scene until then.
  for (std::unique_ptr<Scene>& old : replaced) oldScenes.push_back(std::move(old));
}

void World::Clear() {
  // Emptied first, so that EndFrame doesn't bring in another scene.
  loads_.clear();
  for (std::unique_ptr<Scene>& scene : scenes) UnloadScene(*scene);
  UnloadScene(persistent);
  EndFrame();
  // A second round frees what destructors buried during the first.
  EndFrame();
  scenes.clear();
  oldScenes.clear();
  active = nullptr;
  for (auto& list : lists_) list.clear();
  starting_.clear();
  for (auto* waiting : {&frameWaits_, &stepWaits_, &endWaits_, &ready_}) {
    for (RoutineState* routine : *waiting) routine->Release();
    waiting->clear();
  }
}

}  // namespace engine
