/*
 * Runs small trees of objects in a headless engine and checks which calls their components hear,
 * and in which order. Witness, Early and Note write lines such as "A created" into one shared
 * list, and the tests compare what Taken hands over with the lines they expect. The later tests
 * look at handles, errors, poses and physics steps instead. The list outlives a single test, so
 * the fixture empties it before the test body runs.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"

namespace engine {
namespace {

std::vector<std::string> calls;
void Note(const Component& component, const char* what) {
  calls.push_back(component.object().name + " " + what);
}

class Witness : public Component {
 public:
  FIELDS(Witness, value, other)
  int value = 0;
  Ref<Witness> other;
  void OnCreated() override { Note(*this, "created"); }
  void OnEnabled() override { Note(*this, "enabled"); }
  void OnStarted() override { Note(*this, "started"); }
  void OnFrame() override { Note(*this, "frame"); }
  void OnDisabled() override { Note(*this, "disabled"); }
  void OnDestroyed() override { Note(*this, "destroyed"); }
};

// Added after Witness below, yet its line comes first in a frame: the lower order beats the order
// of adding.
class Early : public Component {
 public:
  FIELDS(Early)
  static constexpr int kOrder = -5;
  void OnFrame() override { Note(*this, "early"); }
};

class Thrower : public Component {
 public:
  FIELDS(Thrower)
  void OnFrame() override { throw std::runtime_error("on purpose"); }
};

class Counter : public Component {
 public:
  FIELDS(Counter)
  int steps = 0;
  void OnPhysicsStep() override { ++steps; }
};

// Empties the list while handing it over, so an expectation sees just the lines since the last
// call. A bare call drops lines that don't matter.
std::vector<std::string> Taken() { return std::exchange(calls, {}); }
using Lines = std::vector<std::string>;

class LifeCycle : public testing::Test {
 protected:
  LifeCycle() { calls.clear(); }
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
};

TEST_F(LifeCycle, CopiesWakeInPhasesAndTurnTheirReferences) {
  // Made inactive, so that nobody wakes while components and children are still being added.
  Object& original = Object::Make("A", nullptr, false);
  Witness& first = original.Add<Witness>();
  Witness& second = Object::Make("B", &original).Add<Witness>();
  first.value = 7;
  first.other = &second;
  EXPECT_EQ(Taken(), Lines{});

  original.SetActive(true);
  EXPECT_EQ(Taken(), (Lines{"A created", "B created", "A enabled", "B enabled"}));
  Object& copy = Object::Copy(original);
  EXPECT_EQ(copy.Find<Witness>()->value, 7);
  // A reference to something inside the copied tree must point to its twin in the copy, not back
  // to the original's B.
  EXPECT_EQ(copy.Find<Witness>()->other.Get(), copy.Child("B")->Find<Witness>());
  Taken();

  original.DestroyNow();
  EXPECT_EQ(Taken(), (Lines{"A disabled", "B disabled", "A destroyed", "B destroyed"}));
  engine.Frame(0.01f);
  // These lines come from the copy, which bears the same names. The original saw no frame, so it
  // ended without having started.
  EXPECT_EQ(Taken(), (Lines{"A started", "B started", "A frame", "B frame"}));
}

TEST_F(LifeCycle, InactiveObjectsSleepAndOrdersHold) {
  Object& parent = Object::Make("P");
  Object& child = Object::Make("C", &parent, false);
  child.Add<Witness>();
  child.Add<Early>();
  engine.Frame(0.01f);
  EXPECT_EQ(Taken(), Lines{});
  child.SetActive(true);
  engine.Frame(0.01f);
  EXPECT_EQ(Taken(), (Lines{"C created", "C enabled", "C started", "C early", "C frame"}));
  parent.SetActive(false);
  parent.SetActive(true);
  engine.Frame(0.01f);
  // A pause through the parent brings disabled and enabled again, but neither created nor started,
  // which come once.
  EXPECT_EQ(Taken(), (Lines{"C disabled", "C enabled", "C early", "C frame"}));
}

TEST_F(LifeCycle, HandlesReadAsNoneAfterTheEndOfTheFrame) {
  Object& object = Object::Make("O");
  Ref<Object> handle = object;
  Ref<Witness> component = object.Add<Witness>();
  object.Destroy();
  // Destroy waits for the end of the frame, so until then the handle still finds its object.
  EXPECT_TRUE(handle);
  engine.Frame(0.01f);
  EXPECT_FALSE(handle);
  EXPECT_FALSE(component);
}

TEST_F(LifeCycle, AnExceptionDisturbsNobodyElse) {
  Object::Make("T").Add<Thrower>();
  Object::Make("W").Add<Witness>();
  Taken();
  int errors = Log::ErrorCount();
  engine.Frame(0.01f);
  EXPECT_EQ(Taken(), (Lines{"W started", "W frame"}));
  EXPECT_EQ(Log::ErrorCount(), errors + 1);
}

TEST_F(LifeCycle, PosesFollowTheirParents) {
  Object& parent = Object::Make("P");
  Object& child = Object::Make("C", &parent);
  child.SetLocalPosition({0, 0, 2});
  parent.SetPose({1, 0, 0}, Quat::Euler(0, 90, 0));
  // A turn of 90 degrees about y takes the child's (0, 0, 2) to (2, 0, 0), and the parent's place
  // adds (1, 0, 0).
  EXPECT_NEAR(Distance(child.Position(), {3, 0, 0}), 0, 1e-5);
  child.SetParent(nullptr);
  // Leaving the parent keeps the pose in the world, so the local position becomes (3, 0, 0).
  EXPECT_NEAR(Distance(child.LocalPosition(), {3, 0, 0}), 0, 1e-5);
  EXPECT_NEAR(Distance(child.Forward(), {1, 0, 0}), 0, 1e-5);
}

TEST_F(LifeCycle, PhysicsStepsFollowScaledTimeAndNoneRunAtScaleZero) {
  Counter& counter = Object::Make("C").Add<Counter>();
  for (int i = 0; i < 60; ++i) engine.Frame(1.0f / 60);
  // Sixty frames make one second, which holds 50 steps of 0.02 seconds. Rounding may move one step
  // over the edge.
  EXPECT_NEAR(counter.steps, 50, 1);
  int before = counter.steps;
  Time::scale = 0;
  for (int i = 0; i < 60; ++i) engine.Frame(1.0f / 60);
  EXPECT_EQ(counter.steps, before);
}

}  // namespace
}  // namespace engine
