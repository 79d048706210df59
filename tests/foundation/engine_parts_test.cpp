#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/input/input.h"
#include "game/foundation/back_key.h"
#include "game/foundation/framerate_limiter.h"
#include "game/foundation/scene_loader.h"
#include "game/foundation/slow_motion.h"

namespace game {
namespace {

using engine::Object;
using engine::Time;

class FoundationTest : public testing::Test {
 protected:
  void Run(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 50 + 0.5f); ++i) engine.Frame(0.02f);
  }
  engine::Engine engine{{.headless = true, .content = CONTENT_DIR}};
};

TEST_F(FoundationTest, TheFrameRateFollowsThePlayersAttention) {
  auto& limiter = Object::Make("Limiter", nullptr, false).Add<FramerateLimiter>();
  limiter.enableAdaptiveFramerate = true;
  limiter.physicsFrameRate = 50;
  limiter.object().SetActive(true);
  EXPECT_FLOAT_EQ(Time::fixedStep, 0.02f);
  EXPECT_EQ(engine.frameRate, 60);
  Run(2.6f);
  EXPECT_EQ(engine.frameRate, 30);
  Run(10.1f);
  EXPECT_EQ(engine.frameRate, 15);
  engine::Input::InjectTouch(1, engine::TouchPhase::Began, {10, 10});
  Run(0.04f);
  EXPECT_EQ(engine.frameRate, 60);
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
  engine::Input::InjectTouch(1, engine::TouchPhase::Ended, {10, 10});
  Run(3);
  EXPECT_EQ(engine.frameRate, 60);
}

TEST_F(FoundationTest, TheBackKeyGoesToTheNewestViewOnly) {
  struct View : IAndroidBackButtonListener {
    std::string ListenerName() const override { return "view"; }
    void OnBackKeyPressed() override {
      ++presses;
      AndroidBackListener::RemoveListener(this);
    }
    int presses = 0;
  } below, above;
  Object::Make("Keys").Add<AndroidBackListener>();
  AndroidBackListener::AddListener(&below);
  AndroidBackListener::AddListener(&above);
  AndroidBackListener::AddListener(&below);
  auto press = [&] {
    engine::Input::InjectKey(engine::Key::Back);
    Run(0.02f);
    engine::Input::InjectKey(engine::Key::Back, false);
    Run(0.02f);
  };
  press();
  EXPECT_EQ(above.presses * 10 + below.presses, 10);
  bool forbidden = true;
  AndroidBackListener::tutorialForbids = [&] { return forbidden; };
  press();
  EXPECT_EQ(below.presses, 0);
  forbidden = false;
  press();
  EXPECT_EQ(below.presses, 1);
  AndroidBackListener::tutorialForbids = nullptr;
}

TEST_F(FoundationTest, SlowMotionStopsTheGameAndBringsItBack) {
  auto& slow = Object::Make("Slow", nullptr, false).Add<SlowMotionUtil>();
  slow.slowMotionDuration = slow.speedUpDuration = 0.2f;
  slow.slowDownCurve = engine::Curve::Linear({{0, 1}, {1, 0}});
  slow.speedUpCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  slow.object().SetActive(true);
  Run(0.1f);
  SlowMotionUtil::SlowDown();
  Run(0.4f);
  EXPECT_EQ(Time::scale, 0);
  EXPECT_NEAR(SlowMotionUtil::UnscaledRunDuration(), 0.4f, 0.03f);
  SlowMotionUtil::SpeedUp();
  Run(0.6f);
  EXPECT_EQ(Time::scale, 1);
  EXPECT_FLOAT_EQ(Time::fixedStep, 0.02f);
  EXPECT_FALSE(SlowMotionUtil::IsSlowed());
}

}  // namespace
}  // namespace game
