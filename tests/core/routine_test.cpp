/*
 * Lets the routines of one component write letters into its log, and reads from the log how far
 * they came. A routine runs at once up to its first wait, and the engine's frames carry it on from
 * there. Frames advances the clock by 0.02 seconds a frame, so a wait of 0.1 seconds takes about
 * five of them. The tests cover nesting, stopping, failures, abandoned work and the death of the
 * owner.
 */
#include "engine/core/routine.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/object.h"

namespace engine {
namespace {

class Worker : public Component {
 public:
  FIELDS(Worker)
  std::string log;

  Routine Inner() {
    log += "i";
    co_await Seconds(0.1f);
    log += "I";
  }
  Routine Outer() {
    log += "o";
    co_await Inner();
    log += "O";
  }
  // Its mark in the log proves that the locals of a routine are destroyed when the work it waits
  // for is abandoned.
  struct Scope {
    std::string& log;
    ~Scope() { log += "~"; }
  };
  Routine GivesUpAt(int64_t frame) {
    // The condition itself throws once the frame is reached, so the wait ends by an exception and
    // "went on" must not appear.
    std::function<bool()> hopeless = [frame]() -> bool {
      return Time::frame >= frame ? throw Abandoned() : false;
    };
    co_await Until(hopeless);
    log += "went on";
  }
  Routine BuildsOn(Routine work) {
    Scope scope{log};
    co_await work;
    log += "built on it";
  }
  Routine DoesWithout(Routine work) {
    try {
      co_await work;
    } catch (const Abandoned&) {
      log += "c";
    }
    co_await Inner();
  }
  Routine Throws() {
    co_await NextFrame();
    throw std::runtime_error("on purpose");
  }
  Routine AfterThrow() {
    co_await Throws();
    log += "on";
  }
  Routine WaitsFor(bool* flag, float limit) {
    bool held = co_await Until([flag] { return *flag; }, limit);
    log += held ? "yes" : "no";
  }
  // The routine destroys its own owner and then still uses a local and the log, so their memory
  // must last until the next wait. From that wait it must not return.
  Routine EndsItself() {
    std::string guarded = "a string long enough to need its own memory, to show a use after free";
    co_await NextFrame();
    object().DestroyNow();
    log += guarded.substr(0, 1);
    co_await NextFrame();
    log += "never";
  }
  Routine Phases() {
    co_await PhysicsStep();
    log += Time::inPhysicsStep ? "p" : "?";
    co_await EndOfFrame();
    log += "e";
    co_await RealSeconds(0.05f);
    log += "r";
  }
};

class Routines : public testing::Test {
 protected:
  void Frames(int count) {
    for (int i = 0; i < count; ++i) engine.Frame(0.02f);
  }
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  Worker& worker = Object::Make("W").Add<Worker>();
};

TEST_F(Routines, BeginAtOnceAndContinueAfterWhatTheyWaitFor) {
  Routine outer = worker.Outer();
  EXPECT_EQ(worker.log, "oi");
  // Three frames are 0.06 seconds, too few for the wait of 0.1; six make 0.12.
  Frames(3);
  EXPECT_EQ(worker.log, "oi");
  EXPECT_TRUE(outer.Running());
  Frames(3);
  EXPECT_EQ(worker.log, "oiIO");
  EXPECT_TRUE(outer.Done());
}

TEST_F(Routines, AFailureEndsOneRoutineAndItsCallerGoesOn) {
  int errors = Log::ErrorCount();
  worker.AfterThrow();
  Frames(2);
  // The exception ends Throws and is logged once, while the routine that waited for it continues
  // as if it had finished.
  EXPECT_EQ(worker.log, "on");
  EXPECT_EQ(Log::ErrorCount(), errors + 1);
}

TEST_F(Routines, StoppingTheOuterStopsWhatItWaitsFor) {
  Routine outer = worker.Outer();
  outer.Stop();
  Frames(10);
  EXPECT_EQ(worker.log, "oi");
}

TEST_F(Routines, DieWithTheirObjectEvenFromWithin) {
  Worker& mortal = Object::Make("M").Add<Worker>();
  mortal.EndsItself();
  mortal.Outer();
  engine.Frame(0.02f);  // the memory goes at the end of this frame
  Frames(10);
  worker.Outer();
  // Switching the object off ends its routines just as destroying it does, so the log stops at
  // "oi".
  worker.object().SetActive(false);
  Frames(10);
  EXPECT_EQ(worker.log, "oi");
}

TEST_F(Routines, UntilTellsWhetherItHeldAndRespectsItsLimit) {
  bool flag = false;
  worker.WaitsFor(&flag, 0.1f);
  Frames(7);
  EXPECT_EQ(worker.log, "no");
  worker.WaitsFor(&flag, 100);
  flag = true;
  Frames(1);
  EXPECT_EQ(worker.log, "noyes");
}

TEST_F(Routines, NobodyLosesPatienceWhileTheDeviceSleeps) {
  bool flag = false;
  worker.WaitsFor(&flag, 20);
  // One frame of an hour must not use up the limit of 20 seconds, or a wait would fail as soon as
  // the device wakes.
  engine.Frame(3600);
  Frames(10);
  EXPECT_EQ(worker.log, "");
  flag = true;
  Frames(1);
  EXPECT_EQ(worker.log, "yes");
}

TEST_F(Routines, AbandonedWorkEndsAllThatBuildOnItUnlessTheyCatchIt) {
  int errors = Log::ErrorCount();
  for (int frames : {0, 3}) {  // before anybody waits for it, and later
    worker.log.clear();
    Routine top = worker.BuildsOn(worker.BuildsOn(worker.GivesUpAt(Time::frame + frames)));
    Routine careful = worker.DoesWithout(top);
    Frames(20);
    // Both BuildsOn scopes close without "built on it", then DoesWithout catches the exception and
    // goes on with Inner.
    EXPECT_EQ(worker.log, "~~ciI");
    EXPECT_TRUE(top.WasAbandoned());
    EXPECT_TRUE(careful.Done() && !careful.WasAbandoned());
  }
  // Giving up is no error, unlike the exception in AfterThrow, so nothing is logged.
  EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(Routines, PhasesAndRealTime) {
  worker.Phases();
  // The scale is static and may have been changed elsewhere, and at zero no physics step would
  // come.
  Time::scale = 1;
  Frames(1);
  EXPECT_EQ(worker.log, "pe");
  Time::scale = 0;
  // Four frames are 0.08 real seconds, enough for the wait of 0.05 although scaled time stands
  // still.
  Frames(4);
  EXPECT_EQ(worker.log, "per");
}

}  // namespace
}  // namespace engine
