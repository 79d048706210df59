/*
 * Makes the registered systems, then turns elapsed real time into frames in which the world and
 * the systems take turns. Run measures the time and hands it to Frame, which adds scaled time to a
 * store and pays fixed physics steps out of it. The Time values are shared state, so they must be
 * set before the calls that read them. Systems have to be registered before the Engine is
 * constructed, since the constructor works on a copy of the list.
 */
#include "engine/core/engine.h"

#include <time.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/core/log.h"
#include "engine/core/preferences.h"
#include "engine/core/resources.h"
#include "engine/core/scene_reader.h"
#include "engine/core/world.h"

namespace engine {

namespace {

Engine* running = nullptr;

struct Factory {
  int order;
  SystemFactory make;
};
// A static inside a function exists from its first use on, so systems can register from static
// initializers of other files, whose order isn't fixed.
std::vector<Factory>& Factories() {
  static std::vector<Factory> factories;
  return factories;
}

// Goes on while the device sleeps: the player was away for so long, and the server's day has moved.
double Clock() {
  auto read = [] {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
  };
  static const double start = read();
  return read() - start;
}

constexpr int kFrameRateInBackground = 10;  // nobody looks, but requests and uploads end
constexpr float kLongestFrame = 1;          // seconds; beyond it the device slept, and nobody could answer

template <class Function>
void Protect(const char* phase, Function function) {
  try {
    function();
  } catch (const std::exception& error) {
    Log::Error("Engine", std::string(phase) + ": " + error.what());
  }
}

}  // namespace

bool RegisterSystem(int order, SystemFactory factory) {
  Factories().push_back({order, factory});
  return true;
}

Engine::Engine(EngineOptions options) : options_(std::move(options)) {
  running = this;
  // The first call sets the zero point of the clock.
  Clock();
  if (options_.data.empty()) options_.data = temporaryData_.emplace().path();
  std::error_code error;
  std::filesystem::create_directories(options_.data, error);
  Resources::SetRoot(options_.content);
  Time::scale = 1;
  Time::fixedStep = 0.02f;
  Time::maximumDelta = 0.1f;
  Time::delta = Time::unscaledDelta = Time::stepFraction = 0;
  Time::now = Time::unscaledNow = Time::physicsNow = 0;
  Time::frame = 0;

  std::vector<Factory> factories = Factories();
  // Stable, so systems of equal order stay in the order of their registration.
  std::stable_sort(factories.begin(), factories.end(),
                   [](const Factory& a, const Factory& b) { return a.order < b.order; });
  for (const Factory& factory : factories)
    if (std::unique_ptr<System> system = factory.make(options_)) systems_.push_back(std::move(system));
}

Engine::~Engine() {
  World::Get().Tell(ComponentType::Quit, [](Component& component) { component.OnAppQuit(); });
  Preferences::Save();
  // Runs while the systems still exist, so whatever the world lets go of can still reach them.
  World::Get().Clear();
  while (!systems_.empty()) systems_.pop_back();  // the last made goes first
  Scenes::loaded.Clear();
  Scenes::activeChanged.Clear();
  SceneReader::ForgetFiles();
  running = nullptr;
}

Engine& Engine::Get() { return *running; }
bool Engine::Exists() { return running != nullptr; }

double Engine::RealTime() const { return headless() ? headlessTime_ : Clock(); }

void Engine::Quit(int exitCode) {
  quitting_ = true;
  exitCode_ = exitCode;
}

void Engine::SetPaused(bool paused) {
  if (paused_ == paused) return;
  paused_ = paused;
  World::Get().Tell(ComponentType::Paused, [paused](Component& component) { component.OnAppPaused(paused); });
  if (paused) Preferences::Save();  // phones end what is in the background without asking
}

void Engine::SetFocus(bool focused) {
  if (focused_ == focused) return;
  focused_ = focused;
  World::Get().Tell(ComponentType::Focus, [focused](Component& component) { component.OnAppFocus(focused); });
}

void Engine::Frame(float realSeconds) {
  World& world = World::Get();
  headlessTime_ += realSeconds;
  ++Time::frame;
  Time::unscaledDelta = std::min(realSeconds, kLongestFrame);
  // The cap applies after scaling: with the constructor's values, a frame of 0.5 seconds moves
  // game time by 0.1 only, so one slow frame can't call for a long run of physics steps.
  float delta = std::min(realSeconds * Time::scale, std::max(Time::maximumDelta, 0.0f));
  Time::now += delta;
  Time::unscaledNow += realSeconds;
  world.awake += Time::unscaledDelta;

  for (auto& system : systems_) Protect("input", [&] { system->OnFrameBegin(); });

  world.Start();
  stepRest_ += delta;
  // At 60 frames a second and steps of 0.02, the first frame holds 0.0167 and takes no step; the
  // second holds 0.0333, takes one and keeps 0.0133. The small tolerance lets a step run when
  // rounding leaves the sum a hair short. The rest may then fall just below zero, hence the
  // Clamp01 further down.
  while (Time::fixedStep > 0 && stepRest_ + 1e-6 >= Time::fixedStep) {
    float step = Time::fixedStep;
    stepRest_ -= step;
    Time::physicsNow += step;
    Time::delta = step;
    Time::inPhysicsStep = true;
    world.Run(World::Steps);
    for (auto& system : systems_) Protect("physics", [&] { system->OnPhysicsStep(step); });
    world.ResumeStepRoutines();
    Time::inPhysicsStep = false;
  }
  if (Time::fixedStep <= 0) stepRest_ = 0;
  Time::stepFraction = Time::fixedStep > 0 ? Clamp01(static_cast<float>(stepRest_ / Time::fixedStep)) : 0;
  // Back from the length of a step to that of the frame, before OnFrame runs.
  Time::delta = delta;

  world.Start();
  world.Run(World::Frames);
  world.ResumeFrameRoutines();
  for (auto& system : systems_) Protect("animation", [&] { system->OnAnimate(); });
  world.Run(World::LateFrames);
  for (auto& system : systems_)
    if (!paused_) Protect("picture", [&] { system->OnRender(); });
  world.ResumeEndOfFrameRoutines();
  for (auto& system : systems_) Protect("end of frame", [&] { system->OnFrameEnd(); });
  world.EndFrame();
}

void Engine::Run(float seconds) {
  double last = Clock(), end = seconds > 0 ? last + seconds : 1e30;
  while (!quitting_ && last < end) {
    double now = Clock();
    Frame(static_cast<float>(now - last));
    // The start of this frame, not its end, so that its work and its sleep both count into the
    // length of the next.
    last = now;
    double spare = now + 1.0 / std::max(paused_ ? kFrameRateInBackground : frameRate, 1) - Clock();
    if (spare > 0) std::this_thread::sleep_for(std::chrono::duration<double>(spare));
  }
}

}  // namespace engine
