/*
 * Runs small foundation components inside a headless engine and checks their effect on frame rate,
 * time scale, input, reloads and object placement. Time passes only when a test calls Frame,
 * mostly through Run, so durations are exact and no test waits for a real clock. Where a component
 * talks to another part of the game, a local struct implements that interface and is registered
 * with Connected for the rest of the test.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/telemetry_calls.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/device/back_key.h"
#include "game/foundation/device/background_helper.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/foundation/scenes/transform_extension.h"

namespace game {
namespace {

using engine::Object;
using engine::Time;

class FoundationTest : public testing::Test {
 protected:
  // Turns seconds into frames of 0.02 s, so 2.6 gives 130. Adding 0.5 rounds to the nearest count,
  // since a product just below a whole number would otherwise lose a frame.
  void Run(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 50 + 0.5f); ++i) engine.Frame(0.02f);
  }
  engine::Engine engine{{.headless = true, .content = CONTENT_DIR}};
};

TEST_F(FoundationTest, TheFrameRateFollowsThePlayersAttention) {
  // The object is made inactive, so the fields are set before the component starts working at
  // SetActive.
  auto& limiter = Object::Make("Limiter", nullptr, false).Add<FramerateLimiter>();
  limiter.enableAdaptiveFramerate = true;
  limiter.physicsFrameRate = 50;
  limiter.object().SetActive(true);
  // 50 physics steps a second make 1 / 50 = 0.02 s for each.
  EXPECT_FLOAT_EQ(Time::fixedStep, 0.02f);
  EXPECT_EQ(engine.frameRate, 60);
  // No touch for 2.6 s halves the rate, another 10.1 s halve it again, and a touch brings back 60
  // within two frames.
  Run(2.6f);
  EXPECT_EQ(engine.frameRate, 30);
  Run(10.1f);
  EXPECT_EQ(engine.frameRate, 15);
  engine::Input::InjectTouch(1, engine::TouchPhase::Began, {10, 10});
  Run(0.04f);
  EXPECT_EQ(engine.frameRate, 60);
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
  engine::Input::InjectTouch(1, engine::TouchPhase::Ended, {10, 10});
  // Long enough to have dropped to 30 before, but with the adaptive rate off it stays at 60.
  Run(3);
  EXPECT_EQ(engine.frameRate, 60);
}

struct ClosableView : engine::Component, IAndroidBackButtonListener {
  FIELDS(ClosableView)
  std::string ListenerName() const override { return "view"; }
  void OnBackKeyPressed() override {
    ++presses;
    // Leaves the list during its own call, so the listener list has to bear a removal while it is
    // delivering a key.
    AndroidBackListener::RemoveListener(this);
  }
  int presses = 0;
};

TEST_F(FoundationTest, TheBackKeyGoesToTheNewestViewOnly) {
  ClosableView below, above;
  Object::Make("Keys").Add<AndroidBackListener>();
  AndroidBackListener::AddListener(&below);
  AndroidBackListener::AddListener(&above);
  // Adding a view twice doesn't move it to the top: the first press still reaches the one above.
  AndroidBackListener::AddListener(&below);
  // The key is held for one frame and released for another, so that the next call counts as a new
  // press.
  auto press = [&] {
    engine::Input::InjectKey(engine::Key::Back);
    Run(0.02f);
    engine::Input::InjectKey(engine::Key::Back, false);
    Run(0.02f);
  };
  press();
  // Packs both counters into one number: 10 means one press above and none below.
  EXPECT_EQ(above.presses * 10 + below.presses, 10);
  struct Tutorial : TutorialCalls {
    bool allows = false;
    bool CanUseBackButton() override { return allows; }
  };
  Connected<TutorialCalls, Tutorial> tutorial;
  // The tutorial forbids the key, so the remaining view must not hear of it. The press before went
  // through with no tutorial connected.
  press();
  EXPECT_EQ(below.presses, 0);
  tutorial.allows = true;
  press();
  EXPECT_EQ(below.presses, 1);
}

TEST_F(FoundationTest, SlowMotionStopsTheGameAndBringsItBack) {
  auto& slow = Object::Make("Slow", nullptr, false).Add<SlowMotionUtil>();
  slow.slowMotionDuration = slow.speedUpDuration = 0.2f;
  slow.slowDownCurve = engine::Curve::Linear({{0, 1}, {1, 0}});
  slow.speedUpCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  // Scales the height of the sun by the speed of time. At a standstill the factor is 0.3, which
  // turns 50 degrees into 50 * 0.3 = 15.
  slow.sunCurve = engine::Curve::Linear({{0, 0.3f}, {1, 1}});
  Object& sun = Object::Make("Sun");
  auto height = [&sun] { return sun.LocalRotation().EulerAngles().x; };
  sun.SetLocalRotation(Quat::Euler(50, 20, 0));
  slow.sun = sun;
  slow.object().SetActive(true);
  Run(0.1f);
  SlowMotionUtil::SlowDown();
  Run(0.4f);
  EXPECT_EQ(Time::scale, 0);
  EXPECT_NEAR(height(), 15, 0.1f);
  // Time itself stands still by now, so this duration has to be counted without the scale.
  EXPECT_NEAR(SlowMotionUtil::UnscaledRunDuration(), 0.4f, 0.03f);
  SlowMotionUtil::SpeedUp();
  Run(0.6f);
  EXPECT_EQ(Time::scale, 1);
  // The physics step must be restored along with the scale.
  EXPECT_FLOAT_EQ(Time::fixedStep, 0.02f);
  EXPECT_FALSE(SlowMotionUtil::IsSlowed());
  EXPECT_NEAR(height(), 50, 0.1f) << "the weather is the same as before";
}

TEST_F(FoundationTest, WhoLeavesWithGoodReasonIsNotReloaded) {
  Object::Make("Background").Add<BackgroundHelper>();
  struct Statistics : TelemetryCalls {
    std::string reasons;
    void BackgroundReload(int, const std::string& reason) override { reasons += reason + " "; }
  };
  Connected<TelemetryCalls, Statistics> statistics;
  // One single frame while paused stands for the whole absence.
  auto stayAway = [&](float seconds) {
    engine.SetPaused(true);
    engine.Frame(seconds);
    engine.SetPaused(false);
  };
  stayAway(120);
  BackgroundHelper::OnIgnoreBackgroundCheck.Add(this, [] { return true; });
  // One second more than the absence above, and enough for a reload, as the last loop shows. Here
  // the ignore callback prevents it.
  stayAway(121);
  EXPECT_EQ(statistics.reasons, "");
  BackgroundHelper::OnIgnoreBackgroundCheck.Remove(this);
  BackgroundHelper::OnBackgroundTimeCheck.Add(this, [](float seconds) { return seconds > 5 ? "Event" : ""; });
  // 1 s gives no reason, 10 s exceeds the 5 of the callback and yields "Event", and at 121 s the
  // general limit wins over the callback with "TimeOut".
  for (float seconds : {1.0f, 10.0f, 121.0f}) stayAway(seconds);
  EXPECT_EQ(statistics.reasons, "Event TimeOut ");
}

TEST_F(FoundationTest, ObjectsArePlacedCopiedAndCleared) {
  Object& rack = Object::Make("Rack");
  rack.SetPose({1, 2, 3}, engine::Quat::Euler(0, 90, 0));
  Object& wheel = Object::Make("Wheel");
  wheel.SetPosition({9, 9, 9});
  wheel.SetLocalScale({2, 2, 2});
  // The copies drop the pose of the original and sit at the parent's place with scale 1, though
  // the wheel stands at 9, 9, 9 with scale 2.
  for (int i = 0; i < 5; ++i) TransformExtension::Ext_InstantiateAndParent(rack, wheel);
  Object& first = *rack.Children()[0];
  EXPECT_EQ(first.Position(), rack.Position());
  EXPECT_EQ(first.LocalScale().x, 1);
  // Goes to the origin of the world, not of the rack, which is moved and turned. The conversion
  // costs precision, hence the tolerance.
  TransformExtension::Ext_ResetGlobal(first);
  EXPECT_NEAR(first.Position().Length(), 0, 1e-5);
  TransformExtension::Ext_CopyPose(first, wheel);
  EXPECT_NEAR(first.Position().x, 9, 1e-4);
  // The number is how many children stay, counted from the front: of five copies the first two
  // survive.
  TransformExtension::Ext_ClearChildren(rack, 2);
  Run(0.02f);
  ASSERT_EQ(rack.Children().size(), 2u);
  EXPECT_EQ(rack.Children()[0], &first);
}

TEST_F(FoundationTest, RectanglesAreMeasuredInTheWorldAndOnTheirCanvas) {
  auto& canvas = Object::Make("Screen").Add<Canvas>();
  UiRect& chip = UiRect::Of(Object::Make("Chip", &canvas.object()));
  // With anchors and pivot in the corner, the position is the plain distance from the corner of
  // the canvas.
  chip.anchorMin = chip.anchorMax = chip.pivot = {0, 0};
  chip.position = {30, 40};
  chip.size = {100, 20};
  Run(0.02f);
  EXPECT_EQ(TransformExtension::ToPixels(chip).Size(), (Vec2{100, 20}));
  // The point at full width and height is the corner opposite the origin, the third in
  // WorldCorners. ToLocalSpace has to lead back to the same point.
  Vec3 corner = TransformExtension::ToWorldSpace(chip, {100, 20});
  EXPECT_EQ(corner, TransformExtension::WorldCorners(chip)[2]);
  EXPECT_EQ(TransformExtension::ToLocalSpace(chip, corner), (Vec3{100, 20, 0}));
  EXPECT_EQ(TransformExtension::ToPixelsFromScreenSpace(chip, canvas), (Rect{30, 40, 100, 20}));
  EXPECT_EQ(TransformExtension::Ext_FullPath(chip.object()), "Screen/Chip");
}

TEST_F(FoundationTest, ABoxAboveTheViewStandsHighOnTheScreen) {
  auto& camera = Object::Make("Eye").Add<engine::Camera>();
  Object& sign = Object::Make("Sign");
  sign.SetPosition({0, 2, 10});
  // Without a box collider there is nothing to project, and the result is an empty rectangle.
  EXPECT_EQ(SceneObjectExtension::Ext_GetBoxColliderRectProjectedOnCamera(sign, camera), engine::Rect{});
  sign.Add<engine::BoxCollider>();
  Run(0.04f);
  engine::Rect seen = SceneObjectExtension::Ext_GetBoxColliderRectProjectedOnCamera(sign, camera);
  EXPECT_NEAR(seen.Center().x, 240, 1);
  EXPECT_LT(seen.Top(), 427);
  EXPECT_GT(seen.width, 40);
}

}  // namespace
}  // namespace game
