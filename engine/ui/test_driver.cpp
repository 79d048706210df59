/*
 * Drives the engine from a test the way a player would. Objects are looked up by name in the scene
 * trees, touches, keys and text are injected as input, and frames are run so that the engine takes
 * them in. Waiting goes through StepUntil and frames through Frame, which hands the engine a fixed
 * step or, in real time, the measured one. Before Press taps, it asks Reach and TapGuard whether
 * the touch would arrive; what can't be done is thrown with the object's name.
 */
#include "engine/ui/test_driver.h"

#include <optional>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/core/scene.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/reach.h"
#include "engine/ui/tap_guard.h"
#include "engine/ui/text.h"

namespace engine {
namespace {

// Matches from the end: the last part must be the object's own name, the rest is tried on each
// ancestor. For "Shop/Buy" on Shop > Panel > Buy, "Shop" fails on Panel and holds one level
// higher.
bool HasName(const Object& object, std::string_view path) {
  size_t slash = path.rfind('/');
  if (slash == path.npos) return object.name == path;
  if (object.name != path.substr(slash + 1)) return false;
  path = path.substr(0, slash);
  for (const Object* above = object.Parent(); above; above = above->Parent())
    if (HasName(*above, path)) return true;
  return false;
}

// Depth first and parents before children, so the first in tree order wins among equal names. An
// inactive object hides all below it.
Object* FindBelow(Object& object, std::string_view name) {
  if (!object.IsActive() || object.IsDestroyed()) return nullptr;
  if (HasName(object, name)) return &object;
  for (Object* child : object.Children())
    if (Object* found = FindBelow(*child, name)) return found;
  return nullptr;
}

void Describe(const Object& object, int depth, std::string& tree) {
  if (!object.IsActive()) return;
  tree += std::string(size_t(depth) * 2, ' ') + object.name;
  if (Text* text = object.Find<Text>()) tree += " \"" + text->PlainText() + "\"";
  tree += '\n';
  for (const Object* child : object.Children()) Describe(*child, depth + 1, tree);
}

std::runtime_error Failure(std::string_view name, const std::string& problem) {
  return std::runtime_error("\"" + std::string(name) + "\" " + problem);
}

Vec2 MiddleOf(Object& object) {
  std::optional<Vec2> place = Reach::PlaceOf(object);
  if (!place) throw Failure(object.name, "is out of sight");
  return *place;
}

// Why a touch on the object wouldn't reach it; empty when it would.
std::string Obstacle(Object& object) {
  // The guard is asked before the empty hit, since a guard raised for the whole screen holds back
  // taps even where nothing lies.
  std::optional<Vec2> place = Reach::PlaceOf(object);
  if (!place) return "is out of sight";
  const Object* hit = Reach::Under(*place);
  if (TapGuard::Keeps(hit)) return "has only just appeared";
  if (!hit) return "is out of reach of touches";
  return hit->IsBelow(object) ? "" : "is covered by \"" + hit->Path() + "\"";
}

}  // namespace

void TestDriver::Step(int frames) {
  for (int i = 0; i < frames; ++i) Frame();
}

// The condition is checked before each frame and once after the last, so 0 seconds still checks it
// once. The thousandth keeps a rounding rest from costing another frame.
bool TestDriver::StepUntil(const std::function<bool()>& condition, float seconds) {
  constexpr double kNothing = 1e-3;
  for (double left = seconds; left > kNothing; left -= Frame())
    if (condition()) return true;
  return condition();
}

// A set lastFrame_ is the switch for real time. It starts at now, so that time before the call
// doesn't count.
void TestDriver::LiveInRealTime(bool real) {
  lastFrame_.reset();
  if (real) lastFrame_ = Clock::now();
}

float TestDriver::Frame(float seconds) {
  if (lastFrame_) {
    // After a slow frame this returns at once, and the game gets the longer time: 50 ms of work
    // make a step of 0.05, not 1/60.
    std::this_thread::sleep_until(*lastFrame_ + std::chrono::duration<double>(seconds));
    const Clock::time_point last = std::exchange(*lastFrame_, Clock::now());
    seconds = std::chrono::duration<float>(*lastFrame_ - last).count();
  }
  engine_.Frame(seconds);
  return seconds;
}

Object* TestDriver::Find(std::string_view name) {
  for (Object* root : Scenes::AllRoots())
    if (Object* found = FindBelow(*root, name)) return found;
  return nullptr;
}

Object& TestDriver::Get(std::string_view name) {
  Object* found = Find(name);
  if (!found) throw Failure(name, "is not there. There is:\n" + Tree());
  return *found;
}

Object& TestDriver::WaitFor(std::string_view name, float seconds) {
  // The result may be ignored: after a timeout, Get throws and lists what is there.
  StepUntil([name] { return Exists(name); }, seconds);
  return Get(name);
}

void TestDriver::WaitUntilGone(std::string_view name, float seconds) {
  if (!StepUntil([name] { return !Exists(name); }, seconds)) throw Failure(name, "doesn't go away");
}

// The time is granted twice, once for appearing and once for becoming reachable.
void TestDriver::Press(std::string_view name, float seconds) {
  WaitFor(name, seconds);
  std::string obstacle;
  std::optional<Vec2> last;
  constexpr float kStill = 0.5f;  // pixels a frame
  auto reachable = [&] {          // and standing still: people don't hit what flies by
    Object* object = Find(name);
    if (!object) return obstacle = "went away", false;
    obstacle = Obstacle(*object);
    // Two places in a row are compared, so the first check can't succeed and at least one frame
    // passes between them.
    std::optional<Vec2> before = std::exchange(last, Reach::PlaceOf(*object));
    return obstacle.empty() && before && last && Distance(*before, *last) < kStill;
  };
  Step();
  if (!StepUntil(reachable, seconds))
    throw Failure(name, obstacle.empty() ? "doesn't stand still" : obstacle);
  // Looked up anew, as frames have run since the name was first found.
  Tap(MiddleOf(Get(name)));
}

void TestDriver::Tap(Vec2 pixel) {
  Input::InjectTouch(0, TouchPhase::Began, pixel);
  Step(2);
  Input::InjectTouch(0, TouchPhase::Ended, pixel);
  Step(2);
}

void TestDriver::Drag(std::string_view name, Vec2 canvasUnits, int frames) {
  Object& object = Get(name);
  Vec2 start = MiddleOf(object);
  Canvas* canvas = Canvas::Of(object);
  // At a canvas scale of 2, 100 units are 200 pixels; without a canvas, units count as pixels.
  Drag(start, start + canvasUnits * (canvas ? canvas->Scale() : 1), frames);
}

void TestDriver::Drag(Vec2 start, Vec2 end, int frames) {
  Vec2 way = end - start;
  Input::InjectTouch(0, TouchPhase::Began, start);
  Step();
  // The last step lands on the end itself: 200 pixels in 10 frames go by 20. With 0 frames, the
  // release alone carries the way.
  for (int i = 1; i <= frames; ++i) {
    Input::InjectTouch(0, TouchPhase::Moved, start + way * (float(i) / float(frames)));
    Step();
  }
  Input::InjectTouch(0, TouchPhase::Ended, start + way);
  Step(2);
}

void TestDriver::Type(std::string_view field, std::string_view text) {
  if (!Get<InputField>(field).IsFocused()) Press(field);
  Input::InjectText(text);
  Step(2);
}

void TestDriver::Back() {
  Input::InjectKey(Key::Back);
  Step();
  Input::InjectKey(Key::Back, false);
  Step();
}

std::string TestDriver::TextOf(std::string_view name) { return Get<Text>(name).PlainText(); }

std::string TestDriver::Tree() {
  std::string tree;
  for (Object* root : Scenes::AllRoots()) Describe(*root, 0, tree);
  return tree;
}

}  // namespace engine
