#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/foundation/flags.h"
#include "game/race/game_camera.h"

namespace game {
namespace {

// A bike that stands on its wheels, with no track round it.
struct StandingBike : Component, ICameraDriver {
  FIELDS(StandingBike)
  bool Enabled() const override { return true; }
  Vec3 PositionTrack() override { return {}; }
  Vec3 PositionWorld() override { return {}; }
  Vec3 VelocityTrack() const override { return {}; }
  bool Airborne() const override { return false; }
  float AirTime() const override { return 0; }
  float Altitude() const override { return 0; }
  int CurrentCornerDirection() const override { return 0; }
  bool InScrub() const override { return false; }
  bool InTrick() const override { return false; }
  Object* HeadTransform() const override { return nullptr; }
  void SetRiderVisible(bool) override {}
};

struct ChaseCamera : testing::Test {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  StandingBike bike;
  GameCamera camera;
  ChaseView view;

  ChaseCamera() { camera.SetDriver(&bike); }
  ~ChaseCamera() override { Flags::ClearTemporaries(); }
  void Run(float seconds) {
    for (float t = 0; t < seconds; t += 0.02f) {
      engine.Frame(0.02f);
      view.Tick(camera);
    }
  }
  void Press(Key key, float seconds) {
    Input::InjectKey(key);
    Run(seconds);
    Input::InjectKey(key, false);
    Run(2);
  }
};

TEST_F(ChaseCamera, TheKeyboardMovesItOnlyForDevelopers) {
  Run(5);
  Vec3 place = view.output.position;
  EXPECT_LT(place.x, -5) << "behind the bike";
  Press(Key::W, 0.1f);
  EXPECT_EQ(view.output.position, place);

  Flags::SetTemporaryFlag(Flags::FreeCamera, true);
  Run(2);
  place = view.output.position;
  Press(Key::S, 0.1f);
  EXPECT_GT(view.output.position.y, place.y + 0.3f);
  Press(Key::Z, 0.1f);
  EXPECT_LT(view.output.position.x, place.x * 1.2f);
  Input::InjectKey(Key::LeftAlt);
  Press(Key::S, 0.1f);
  Press(Key::Z, 0.1f);
  EXPECT_NEAR(Distance(view.output.position, place), 0, 0.01f) << "Alt takes changes back";
}

TEST_F(ChaseCamera, TimeCanBeSlowedButNeverStands) {
  Flags::SetTemporaryFlag(Flags::FreeCamera, true);
  Press(Key::V, 5);
  EXPECT_GT(Time::scale, 0.01f);
  EXPECT_LT(Time::scale, 0.1f);
  Press(Key::R, 0.2f);
  EXPECT_GT(Time::scale, 0.05f);
}

}  // namespace
}  // namespace game
