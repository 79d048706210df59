#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/temporary_folder.h"
#include "engine/core/time.h"

namespace engine {

struct EngineOptions {
  bool headless = false;  // no window, GPU or sound device; time passes as told, not by the clock
  int width = 480, height = 854;
  std::string title = "Zelt";
  std::filesystem::path content = "content";
  std::filesystem::path data;  // private data folder; empty: a temporary one that is deleted at the end
};

// A part of the engine that does its share in each phase of a frame: physics, animation, interface, picture,
// sound. Registered by SYSTEM in its .cpp and made together with the engine, in ascending order.
class System {
 public:
  virtual ~System() = default;
  virtual void OnFrameBegin() {}        // window events, input; before the physics steps
  virtual void OnPhysicsStep(float) {}  // after the components' OnPhysicsStep: simulate, then report contacts
  virtual void OnAnimate() {}           // between OnFrame and OnLateFrame
  virtual void OnRender() {}            // after OnLateFrame
  virtual void OnFrameEnd() {}
};

// The running game. One at a time; Engine::Get() is valid while it lives.
//
// A frame: OnFrameBegin of systems; due physics steps (components, systems, routines that wait for one);
// OnStarted of new components; OnFrame; routines; OnAnimate of systems; OnLateFrame; OnRender of systems;
// end-of-frame routines; destruction; scene changes.
class Engine {
 public:
  explicit Engine(EngineOptions options);
  ~Engine();
  static Engine& Get();
  static bool Exists();

  const EngineOptions& options() const { return options_; }
  bool headless() const { return options_.headless; }

  // One frame that lasts `realSeconds`. Headless tests call it; a windowed game uses Run.
  void Frame(float realSeconds);
  // Frames by the clock until Quit or, if given, for so many seconds; at most `frameRate` a second.
  void Run(float seconds = 0);
  void Quit(int exitCode = 0);
  bool quitting() const { return quitting_; }
  int exitCode() const { return exitCode_; }
  int frameRate = 60;

  // Real seconds since the start of the process, also within a frame; in headless mode the sum of the frames.
  double RealTime() const;

  void SetPaused(bool paused);  // app in the background: OnAppPaused, once per change
  void SetFocus(bool focused);

 private:
  EngineOptions options_;
  std::optional<TemporaryFolder> temporaryData_;
  bool quitting_ = false, paused_ = false, focused_ = true;
  int exitCode_ = 0;
  double stepRest_ = 0;
  double headlessTime_ = 0;
  std::vector<std::unique_ptr<System>> systems_;
};

using SystemFactory = std::unique_ptr<System> (*)(const EngineOptions&);  // may give none, when headless say
bool RegisterSystem(int order, SystemFactory factory);

// Usual orders: input 0, physics 10, animation 20, interface 30, picture 40, sound 50.
#define SYSTEM(order, Class)                                                           \
  [[maybe_unused]] static const bool registered##Class = ::engine::RegisterSystem(     \
      order, [](const ::engine::EngineOptions&) -> std::unique_ptr<::engine::System> { \
        return std::make_unique<Class>();                                              \
      })

}  // namespace engine
