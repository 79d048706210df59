/*
 * Carries the game from one scene to another as a trip that several callers can share. A request
 * reaches task_LoadSceneAsync_Impl, which starts task_Travel for a new destination or joins the
 * trip under way, and then waits for the trip's arrived flag. task_Travel passes through
 * LoadingScene, loads the destination and turns to the main menu if a different destination fails.
 * trip_ marks the current trip and is cleared once its scene has loaded, while the shared Trip
 * lives on for those still waiting. SceneChangeListener keeps two lists of listeners; the changed
 * list is told only after Initialize has run.
 */
#include "game/foundation/scenes/scene_loader.h"

#include "engine/core/memory.h"
#include "engine/core/object.h"
#include "engine/core/read_ahead.h"
#include "engine/core/scene.h"
#include "engine/core/scene_reader.h"
#include "engine/core/time.h"
#include "game/foundation/calls/audio_calls.h"
#include "game/foundation/calls/race_calls.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/routine_runner.h"

namespace game {

COMPONENT(SceneLoader);
COMPONENT(LoadingSceneHelper);

void SceneManagementWrapper::ChangeScene(std::string_view sceneName) {
  SceneChangeListener::ChangeSceneStarted(std::string(sceneName));
  Scenes::Load(sceneName);
}

void SceneManagementWrapper::ChangeScene(int buildIndex) { ChangeScene(Scenes::NameOf(buildIndex)); }

SceneManagementWrapper::SceneHandle SceneManagementWrapper::GetSceneByName(std::string_view sceneName) {
  return {SceneReader::SceneExists(sceneName), Scenes::IndexOf(sceneName), Scenes::Find(sceneName)};
}

// ---------------------------------------------------------------- listeners

namespace {

struct Listener {
  Ref<Component> owner;
  SceneChangeListener::Callback callback;
};
std::vector<Listener> startedListeners, changedListeners;
Ref<RoutineRunner> runner;

// Each lambda in the code has a type of its own.
bool Same(const SceneChangeListener::Callback& a, const SceneChangeListener::Callback& b) {
  using Function = void (*)(const std::string&);
  // Two lambdas from the same expression share a type and so count as equal, whatever they
  // captured; plain function pointers of this signature are compared by address.
  if (a.target_type() != b.target_type()) return false;
  return !a.target<Function>() || *a.target<Function>() == *b.target<Function>();
}

void Add(std::vector<Listener>& listeners, Component& owner, SceneChangeListener::Callback callback) {
  std::erase_if(listeners, [](const Listener& listener) { return !listener.owner; });
  for (const Listener& listener : listeners)
    if (listener.owner == &owner && Same(listener.callback, callback)) return;
  listeners.push_back({owner, std::move(callback)});
}

void Remove(std::vector<Listener>& listeners, Component& owner,
            const SceneChangeListener::Callback& callback) {
  // Only the owner is cleared. Tell skips such an entry, and the next Add to the same list erases
  // it.
  for (Listener& listener : listeners)
    if (listener.owner == &owner && (!callback || Same(listener.callback, callback)))
      listener.owner = nullptr;
}

void Tell(std::vector<Listener>& listeners, const std::string& sceneName) {
  // An Add from inside a callback can move the elements of the live vector, which would invalidate
  // a loop over it.
  std::vector<Listener> current = listeners;  // they may come and go meanwhile
  for (const Listener& listener : current)
    if (listener.owner) listener.callback(sceneName);
}

}  // namespace

void SceneChangeListener::Initialize() {
  if (runner) return;
  // The runner's object survives scene loads, so it can own a subscription that has to span them.
  runner = RoutineRunner::Make("SceneChangeListener");
  Scenes::activeChanged.Add(*runner, [](std::string, std::string active) {
    runner->DoActionAfterAFrame([active] { Tell(changedListeners, active); });
  });
}

std::string SceneChangeListener::GetCurrentSceneName() { return Scenes::Active().name(); }

void SceneChangeListener::AddSceneChangeStartedListener(Component& owner, Callback callback) {
  Add(startedListeners, owner, std::move(callback));
}
void SceneChangeListener::AddSceneChangedListener(Component& owner, Callback callback) {
  Add(changedListeners, owner, std::move(callback));
}
void SceneChangeListener::RemoveSceneChangeStartedListener(Component& owner, const Callback& callback) {
  Remove(startedListeners, owner, callback);
}
void SceneChangeListener::RemoveSceneChangedListener(Component& owner, const Callback& callback) {
  Remove(changedListeners, owner, callback);
}
void SceneChangeListener::ChangeSceneStarted(const std::string& sceneName) {
  Tell(startedListeners, sceneName);
}

// ---------------------------------------------------------------- loading

namespace {

constexpr const char *kMainMenu = "MainMenu", *kMap = "MapScene";

// Real seconds for the loading screen to come. At the end of a boot it stands already.
float MenuDelay() { return SceneLoader::IsBootstrapLoaded() ? 0 : 0.1f; }

}  // namespace

void SceneLoader::OnCreated() {
  // A second loader leaves the first in charge and subscribes to nothing.
  if (instance_) return;
  instance_ = this;
  // Before the new scene starts, so that it may send the player on at once.
  Scenes::loaded.Add(*this, [this](Scene& scene, LoadMode) {
    if (trip_ && scene.name() == trip_->destination) trip_.reset();
  });
}

void SceneLoader::Load(LoadingSource source, std::string sceneName, float delay) {
  Upstairs<AudioCalls>().TransitionToMixerSnapshot("Loading", 0.1f);
  Upstairs<UiCalls>().ShowLoadingScreen(source, true);
  task_LoadSceneAsync_Impl(std::move(sceneName), delay, {});
}

void SceneLoader::LoadMainMenu(LoadingSource source) {
  if (instance_) instance_->Load(source, kMainMenu, MenuDelay());
}

void SceneLoader::LoadMap(LoadingSource source) {
  if (instance_) instance_->Load(source, kMap, MenuDelay());
}

void SceneLoader::LoadGameplay(std::string_view trackName) {
  if (instance_ && !trackName.empty())
    instance_->Load(LoadingSource::LoadTrack, std::string(trackName), 0.5f);
}

void SceneLoader::Prepare(std::string_view sceneName) { SceneReader::ReadAheadFor(sceneName); }

void SceneLoader::Cancel() {
  Scenes::CancelLoads();
  if (!SceneLoading()) return;
  instance_->travel_.Stop();
  // Those who wait hold the same Trip, so they see the flag at their next check although trip_ is
  // already empty.
  std::exchange(instance_->trip_, nullptr)->cancelled = true;
}

Routine SceneLoader::task_LoadSceneAsync(Component&, std::string trackName, float delay,
                                         std::function<void()> callback_OnSceneLoaded) {
  if (instance_ && !trackName.empty())
    co_await instance_->task_LoadSceneAsync_Impl(std::move(trackName), delay,
                                                 std::move(callback_OnSceneLoaded));
}

Routine SceneLoader::task_LoadSceneAsync_Impl(std::string sceneName, float delay,
                                              std::function<void()> onLoaded) {
  // With a trip to MapScene under way, a second call for MapScene waits with it, ignores its own
  // delay and runs its own callback on arrival. A call for MainMenu cancels that trip, and the
  // callbacks waiting on it do not run.
  if (!trip_ || trip_->destination != sceneName) {
    Cancel();
    trip_ = std::make_shared<Trip>(Trip{std::move(sceneName)});
    travel_ = task_Travel(trip_, delay);
  }
  // Holds the trip itself, because trip_ is already empty or belongs to a newer trip when arrived
  // is set.
  std::function<bool()> arrived = [trip = trip_] {
    if (trip->cancelled) throw Abandoned();
    return trip->arrived;
  };
  co_await Until(arrived);
  if (onLoaded) onLoaded();
}

Routine SceneLoader::task_Travel(std::shared_ptr<Trip> trip, float delay) {
  // Ends a pause or slow motion of the scene being left; the delay below counts real seconds.
  Time::scale = 1;
  ReadAhead::BeginAnew([&] { Prepare(trip->destination); });  // while the loading screen comes
  if (delay > 0) co_await RealSeconds(delay);
  // The started listeners hear LoadingScene here, not the destination, which is loaded through
  // Scenes directly.
  SceneManagementWrapper::ChangeScene("LoadingScene");
  co_await NextFrame();
  // Between the two scenes: nothing that stands on the race is left, and nothing in the menu has seen it.
  if (trip->destination == kMainMenu || trip->destination == kMap) Upstairs<RaceCalls>().Leave();
  std::shared_ptr<SceneLoad> load = Scenes::LoadAsync(trip->destination);
  auto done = [load] { return load->done; };
  co_await Until(done);
  // After a failed load the trip is still set and has to be cleared here. If the new scene has
  // already sent the player on, trip_ holds the next trip, which must stay.
  if (trip_ == trip) trip_.reset();
  // A main menu that failed is not tried again. A failed map reaches Leave for the second time
  // here, a failed track for the first.
  if (load->failed && trip->destination != kMainMenu) {
    // Without a scene nobody would take the loading screen away, so the menu comes instead.
    Upstairs<RaceCalls>().Leave();
    SceneManagementWrapper::ChangeScene(kMainMenu);
    co_await NextFrame();
  }
  // Set last, so that waiting callers go on only when the load and any turn to the menu are over.
  trip->arrived = true;
}

bool SceneLoader::IsMainMenuLoaded() { return Scenes::Active().name() == kMainMenu; }
bool SceneLoader::IsTutorialLoaded() { return Scenes::Active().name() == "Tutorial"; }
bool SceneLoader::IsBootstrapLoaded() {
  // With another scene loaded beside BootStrap this is false, and MenuDelay gives 0.1 instead of
  // 0.
  return Scenes::Active().name() == "BootStrap" && Scenes::Count() == 1;
}
bool SceneLoader::IsMapSceneLoaded() { return Scenes::Active().name() == kMap; }
// Turns false when the destination has loaded, which is before the waiting callbacks run.
bool SceneLoader::SceneLoading() { return instance_ && instance_->trip_; }

void LoadingSceneHelper::OnCreated() { ReturnFreedMemory(); }

}  // namespace game
