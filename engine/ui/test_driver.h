#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/engine.h"
#include "engine/core/object.h"

namespace engine {

// Plays the game like a person, for tests: finds what is on the screen by name, touches it, reads it.
// Whatever a player couldn't do (an object that isn't there, a button under a popup) ends in a
// std::runtime_error that says why.
//
//   TestDriver player(engine);
//   player.Press("Shop/Buy");
//   player.WaitFor("MessageBox");
//   EXPECT_EQ(player.TextOf("Title"), "Not enough gold");
//
// Names are those of scene files. "Shop/Buy" is a "Buy" anywhere below a "Shop".
class TestDriver {
 public:
  explicit TestDriver(Engine& engine) : engine_(engine) {}

  // From now on a second of the game takes one, since somebody else takes part. Otherwise its time passes as
  // fast as the processor allows.
  void LiveInRealTime(bool real = true);

  void Step(int frames = 1);
  // Frames until the condition holds. False when it doesn't within so many seconds of game time.
  bool StepUntil(const std::function<bool()>& condition, float seconds = 10);

  // Null when no active object has the name.
  static Object* Find(std::string_view name);
  static bool Exists(std::string_view name) { return Find(name) != nullptr; }
  static Object& Get(std::string_view name);
  template <class T>
  static T& Get(std::string_view name) {
    T* found = Get(name).FindInChildren<T>();
    if (!found) throw std::runtime_error("\"" + std::string(name) + "\" has no " + T::TypeName());
    return *found;
  }
  Object& WaitFor(std::string_view name, float seconds = 10);
  void WaitUntilGone(std::string_view name, float seconds = 10);

  // A tap on the middle of the object, through everything a real tap goes through. Waits until it can be
  // touched.
  void Press(std::string_view name, float seconds = 5);
  void Drag(std::string_view name, Vec2 canvasUnits, int frames = 10);
  void Drag(Vec2 fromPixel, Vec2 toPixel, int frames = 10);
  void Tap(Vec2 pixel);
  void Type(std::string_view field, std::string_view text);
  void Back();
  static std::string TextOf(std::string_view name);  // the first text on or below it, without tags

  // All active objects with their texts, indented: for a look at what is there.
  static std::string Tree();

  static constexpr float kFrame = 1.0f / 60;

 protected:
  float Frame(float seconds = kFrame);  // gives how long it was

 private:
  using Clock = std::chrono::steady_clock;

  Engine& engine_;
  std::optional<Clock::time_point> lastFrame_;  // in real time only
};

}  // namespace engine
