/*
 * Checks where the race cameras stand as time passes, for a bike that never leaves the origin. The
 * chase view is moved by keys, jumps, touches and turns of the track; each step runs an engine
 * frame and then ticks the view. The swing of the trick view and the plain follower are tested on
 * their own, with frames counted by hand.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/foundation/flags.h"
#include "game/race/camera/game_camera.h"
#include "game/race/camera/smooth_follow.h"

namespace game {
namespace {

// A bike that stands on its wheels, with no track round it.
struct StandingBike : Component, ICameraDriver {
  FIELDS(StandingBike)
  Vec3 PositionTrack() override { return {}; }
  Vec3 PositionWorld() override { return {}; }
  // The only thing about the bike that a test changes.
  bool airborne = false;
  bool Airborne() const override { return airborne; }
};

struct ChaseCamera : testing::Test {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  StandingBike bike;
  GameCamera camera;
  CameraViewChase view{camera};

  ChaseCamera() { camera.SetDriver(&bike); }
  // Flags are shared by the whole process, so one left set would free the camera in the next test.
  ~ChaseCamera() override { Flags::ClearTemporaries(); }
  void Run(float seconds) {
    for (float t = 0; t < seconds; t += 0.02f) {
      engine.Frame(0.02f);
      view.Tick();
    }
  }
  // After the key is released, two more seconds let the view come to rest before it is compared.
  void Press(Key key, float seconds) {
    Input::InjectKey(key);
    Run(seconds);
    Input::InjectKey(key, false);
    Run(2);
  }
};

TEST_F(ChaseCamera, TheKeyboardMovesItOnlyForDevelopers) {
  Run(5);
  Vec3 place = view.Position();
  EXPECT_LT(place.x, -5) << "behind the bike";
  Press(Key::W, 0.1f);
  EXPECT_EQ(view.Position(), place);

  Flags::SetTemporaryFlag(Flags::FreeCamera, true);
  Run(2);
  place = view.Position();
  Press(Key::S, 0.1f);
  EXPECT_GT(view.Position().y, place.y + 0.3f);
  Press(Key::Z, 0.1f);
  // The camera stands at a negative x, so less than 1.2 times that means more than a fifth farther
  // back: from -6 it would be beyond -7.2.
  EXPECT_LT(view.Position().x, place.x * 1.2f);
  // Alt stays down for both presses, which last as long as the first two and so undo them.
  Input::InjectKey(Key::LeftAlt);
  Press(Key::S, 0.1f);
  Press(Key::Z, 0.1f);
  EXPECT_NEAR(Distance(view.Position(), place), 0, 0.01f) << "Alt takes changes back";
}

TEST_F(ChaseCamera, TimeCanBeSlowedButNeverStands) {
  Flags::SetTemporaryFlag(Flags::FreeCamera, true);
  Press(Key::V, 5);
  EXPECT_GT(Time::scale, 0.01f);
  EXPECT_LT(Time::scale, 0.1f);
  Press(Key::R, 0.2f);
  EXPECT_GT(Time::scale, 0.05f);
}

TEST_F(ChaseCamera, InTheAirHoldingLiftsItAndLettingGoLowersIt) {
  Run(2);
  float level = view.Position().y;
  bike.airborne = true;
  Run(4);
  EXPECT_NEAR(view.Position().y, level - 1.5f, 0.05f);
  camera.OnTouchDown({});
  Run(8);
  // Holding lifts the camera by 3.5 altogether, from 1.5 below its usual height to 2 above it.
  EXPECT_NEAR(view.Position().y, level + 2, 0.05f);
}

TEST_F(ChaseCamera, ATurnOfTheTrackSwingsItOutAndBack) {
  CurveAnalyzer& turns = camera.curveAnalyzer;
  ASSERT_TRUE(SetFromText(TypeOf<Curve>(), &turns.transitionAngleOffsetBlend, "0 0, 0.5 1, 1 0"));
  turns.transitionPullbackBlend = turns.transitionAngleOffsetBlend;
  // The transition lasts two seconds, and the curve peaks in the middle. After about one second
  // the full 20 degrees and the pullback of 3 are reached, and after two the offsets must be
  // exactly 0.
  camera.BeginTurnTransition(2, 3, 1, 20);
  Run(1.01f);
  EXPECT_NEAR(turns.currentAngleOffset, -20, 0.5f);
  EXPECT_NEAR(turns.currentPullback, 3, 0.1f);
  Run(1.05f);
  EXPECT_EQ(turns.currentAngleOffset, 0);
  EXPECT_EQ(turns.currentAltitudeChange, 0);
}

TEST_F(ChaseCamera, EvenAShortTrickGetsTheWholeSwing) {
  CameraViewTrick trick(camera);
  auto after = [&](float seconds, bool inTrick) {
    float amount = 0;
    // Starting half a step in keeps rounding from adding or losing a frame: 0.1 seconds are always
    // 10 steps.
    for (float t = 0.005f; t < seconds; t += 0.01f) {
      engine.Frame(0.01f);
      amount = trick.GetBlendAmount(inTrick);
    }
    return amount;
  };
  EXPECT_EQ(after(1, false), 0);
  EXPECT_LT(after(0.1f, true), 0.1f);
  // The trick ended after 0.1 seconds, yet the swing went on to its full amount.
  EXPECT_EQ(after(0.9f, false), 1);
  EXPECT_NEAR(after(0.57f, true), 0.5f, 0.05f) << "the next trick doesn't interrupt it";
  EXPECT_NEAR(trick.TurnAngle(), -37.5f, 2.5f);
  EXPECT_EQ(after(0.5f, false), 0);
}

TEST(SmoothFollow, TrailsAlongEachAxisAtItsOwnPace) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Object& target = Object::Make("Target");
  // Turned by 90 degrees, the target has its forward axis along the world's x. After 0.1 seconds
  // the follower has all but arrived on that axis, while z and the rotation still lag.
  target.SetPose({10, 0, 10}, Quat::Euler(0, 90, 0));
  auto& follow = Object::Make("Follower").Add<SmoothFollow>();
  follow.target = target;
  follow.offset = {0, 0.01f, 0};
  Object& follower = follow.object();
  for (int i = 0; i < 5; ++i) engine.Frame(0.02f);
  EXPECT_NEAR(follower.Position().x, 10, 0.05f);
  EXPECT_NEAR(follower.Position().z, 2.6f, 0.8f);
  EXPECT_NEAR(Angle(follower.Rotation(), target.Rotation()), 11, 8);
  for (int i = 0; i < 200; ++i) engine.Frame(0.02f);
  EXPECT_NEAR(follower.Position().z, 10, 0.01f);
  EXPECT_GT(follower.Position().y, 0.05f) << "the offset adds up until the pull balances it";
  EXPECT_LT(Angle(follower.Rotation(), target.Rotation()), 0.5f);
}

}  // namespace
}  // namespace game
