/*
 * Checks how models are looked at and turned: a camera that orbits a point, a podium that spins
 * under the finger, and the fitting of a scene to the screen's shape. The tests send touches,
 * wheel notches and the back key, let frames run, and compare angles and distances. Glides and
 * entrances take time, but switching an object off and on must leave it in its final place.
 */
#include "engine/input/screen.h"
#include "game/widgets/models/aspect_ratio_helper.h"
#include "game/widgets/models/podium_input_controller.h"
#include "game/widgets/models/touch_orbit.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

class Orbits : public Widgets {
 protected:
  Orbits() {
    orbit.target = camera;
    orbit.pitchLimits = {0, -100, 30, 100};
    orbit.yawLimits = {-120, -150, 120, 150};
    orbit.allowZoom = true;
    middle.SetPosition({1, 2, 3});
    orbit.SetLookTarget(&middle);
    player.Step();
  }
  Object &camera = Object::Make("Camera"), &middle = Object::Make("Middle");
  TouchOrbit& orbit = Object::Make("Orbit").Add<TouchOrbit>();
};

TEST_F(Orbits, GlideToExactlyWhereTheyAreSent) {
  orbit.SetNewValues({-50, 20}, 9, 3);
  // Takes the place of the glide just begun, and the swipe after it must not turn the camera
  // aside.
  orbit.SetNewValues({90, 10}, 5, 1);
  Swipe({100, 400}, {300, 0}, 10);
  Wait(3);
  EXPECT_EQ(orbit.Eulers(), (Vec2{90, 10}));
  EXPECT_LT(Distance(camera.Position() + camera.Forward() * 5, middle.Position()), 0.001f);
  // The camera stands 5 away at a pitch of 10 degrees, so it is 5 * sin(10°), about 0.87, above
  // the middle's height of 2.
  EXPECT_NEAR(camera.Position().y, 2 + 5 * std::sin(10 * kRadians), 0.001f);
}

TEST_F(Orbits, HaveArrivedWhenTheirSceneComesBack) {
  orbit.SetNewValues({90, 10}, 5, 1);
  Wait(0.5f);
  orbit.object().SetActive(false);
  orbit.object().SetActive(true);
  player.Step();
  EXPECT_EQ(orbit.Eulers(), (Vec2{90, 10}));
  EXPECT_EQ(orbit.CurrentDistance(), 5);
}

TEST_F(Orbits, FollowASwipeUnlessItBeginsOnTheInterface) {
  Make<UiRect>("ui/button");
  // Begins on the button, so the orbit ignores it. The tiny move after it has no effect either.
  Swipe({240, 427}, {200, 0}, 10);
  orbit.Move({0.4f, 0.4f}, 0.001f);
  Wait(1);
  EXPECT_EQ(orbit.Eulers(), Vec2{});
  Swipe({100, 100}, {200, 0}, 10);
  float released = orbit.Eulers().x;
  Wait(1);
  EXPECT_NEAR(released, 22, 2) << "at its top speed";
  EXPECT_GT(orbit.Eulers().x, released + 4) << "it swings on";
  Swipe({100, 300}, {0, -100}, 5);
  EXPECT_GT(orbit.Eulers().y, 5);
}

TEST_F(Orbits, KeepTheirLimitsAtEveryFrameRate) {
  std::vector<Vec2> ends;
  for (int rate : {30, 60, 120}) {
    orbit.ResetMovement();
    // A pitch of 200 is held at 89 and then eases back towards the limit of 30.
    orbit.SetNewValues({0, 200}, 5, 0);
    orbit.Move({40, 0}, 0.02f);
    // A tenth of a second at each rate: 3, 6 or 12 frames.
    for (int frame = 0; frame < rate / 10; ++frame) {
      engine.Frame(1.0f / float(rate));
      ASSERT_LE(orbit.Eulers().y, 89);
    }
    ends.push_back(orbit.Eulers());
  }
  // At 60 frames a second, 0.7 of the excess is left after each frame. After 6 frames that is 30 +
  // 59 * 0.118, about 36.9, and the other rates must arrive at the same.
  EXPECT_NEAR(ends[1].y, 30 + 59 * std::pow(0.7f, 6), 0.01f);
  EXPECT_GT(ends[1].x, 7);
  EXPECT_LT(Distance(ends[0], ends[1]) + Distance(ends[1], ends[2]), 0.01f);
}

TEST_F(Orbits, ZoomByPinchAndByEveryNotchOfTheWheel) {
  for (int notch = 0; notch < 10; ++notch) {
    Input::InjectWheel(1);
    player.Step();
  }
  Wait(2);
  EXPECT_NEAR(orbit.CurrentDistance(), 2.5f, 0.01f);
  orbit.zoomSpeed = 500;
  for (int frame = 0; frame < 20; ++frame) {
    TouchPhase phase = frame ? TouchPhase::Moved : TouchPhase::Began;
    // The fingers start 400 apart and come 20 closer each frame, ending 20 apart without crossing.
    // Closing them moves the camera away, and must not turn it.
    Input::InjectTouch(0, phase, {40 + 10.0f * float(frame), 400});
    Input::InjectTouch(1, phase, {440 - 10.0f * float(frame), 400});
    player.Step();
  }
  Wait(3);
  EXPECT_NEAR(orbit.CurrentDistance(), orbit.maxDistance, 0.01f);
  EXPECT_EQ(orbit.Eulers(), Vec2{});
}

class Podiums : public Widgets {
 protected:
  Podiums() {
    entrance.animator = table.Add<Animator>();
    entrance.animator->graph = "animators/podium-entrance";
    entrance.podiumScript = input;
    input.animator = entrance;
    input.podium = table;
    input.inputArea = Make<UiRect>("ui/button");
    input.inputArea->size = {480, 200};
    input.canvas = screen.Add<CanvasGroup>();
    input.hideObjects = {Object::Make("Sign")};
    // The table is made inactive so that both controllers are connected before they wake.
    // Activating it starts the entrance.
    table.SetActive(true);
    player.Step();
  }
  // DeltaAngle gives the short way round, so a small turn back reads as -10 and not as 350.
  float Turned() const { return DeltaAngle(0, table.LocalRotation().EulerAngles().z); }

  Object& table = Object::Make("Table", nullptr, false);
  PodiumAnimatorController& entrance = table.Add<PodiumAnimatorController>();
  PodiumInputController& input = table.Add<PodiumInputController>();
};

TEST_F(Podiums, TheirEntranceIsHurriedByATouchOrTheBackKey) {
  auto entered = [this] { return Approximately(table.LocalScale().x, 1); };
  EXPECT_FALSE(entered());
  Finger(TouchPhase::Began, {10, 10});
  EXPECT_TRUE(entered());
  Finger(TouchPhase::Ended, {10, 10});
  for (bool waits : {false, true}) {
    table.SetActive(false);
    table.SetActive(true);
    // After 0.1 seconds the entrance still runs and holds the back key; after 1 second it is over
    // and has let go of it.
    Wait(waits ? 1 : 0.1f);
    EXPECT_EQ(AndroidBackListener::IsRegistered(&input), !waits) << "afterwards the key is the page's again";
    EXPECT_EQ(entered(), waits);
    player.Back();
    EXPECT_TRUE(entered());
  }
}

TEST_F(Podiums, SpinUnderAFingerCoastAndTurnBack) {
  Wait(1);
  Swipe({100, 100}, {200, 0}, 10);
  EXPECT_EQ(Turned(), 0) << "outside its area";
  Swipe({400, 427}, {-76, 0}, 10, 3);
  Wait(1);
  // The finger's 76 units turn the table by 76 * 2.25 * 0.5 = 85.5 degrees, with no coasting
  // added.
  EXPECT_NEAR(Turned(), 76 * 1080 / 480 * 0.5f, 1);
  EXPECT_TRUE(TestDriver::Exists("Sign"));
  Swipe({400, 427}, {-18, 0}, 10);
  Wait(2);
  float rest = Turned();
  // The second swipe adds about 20 degrees under the finger, which makes 105, and some 23 more by
  // coasting. The sign, still there at 85.5, is now hidden.
  EXPECT_NEAR(rest, 105 + 23, 2);
  EXPECT_TRUE(!TestDriver::Exists("Sign") && input.canvas->alpha == 0.1f);
  Wait(1);
  EXPECT_EQ(Turned(), rest);
  input.AllowRotation(false);
  Wait(0.6f);
  EXPECT_EQ(table.LocalRotation(), Quat{});
}

TEST_F(Podiums, FaceThePlayerWheneverTheirPageOpens) {
  Wait(1);
  Swipe({400, 427}, {-60, 0}, 10);
  input.AllowRotation(false);
  // Stops in the middle of turning back, so that reopening has to finish the turn at once.
  Wait(0.1f);
  EXPECT_GT(Turned(), 10);
  table.SetActive(false);
  table.SetActive(true);
  EXPECT_EQ(table.LocalRotation(), Quat{});
}

TEST_F(Widgets, ALongPhoneGivesTheGarageRoomAndShrinksNothing) {
  Screen::Resize(480, 1040);
  // Inactive until its fields are set, so that the helpers wake with them. Both sit on one object:
  // the garage's moves it, while the scale stays at 1 on a long screen.
  Object& helped = Object::Make("Helped", nullptr, false);
  helped.Add<AspectRatioHelper>();
  auto& garage = helped.Add<GarageAspectRatioHelper>();
  garage.orbitTransform = helped;
  garage.topLayoutElement = screen.Add<LayoutElement>();
  helped.SetActive(true);
  player.Step();
  EXPECT_NEAR(helped.LocalPosition().y, 0.219f, 0.001f);
  EXPECT_NEAR(garage.topLayoutElement->preferredHeight, 609.4f, 0.1f);
  EXPECT_EQ(helped.LocalScale().x, 1);
  Screen::Resize(600, 800);
  Object& wide = Object::Make("Wide").Add<AspectRatioHelper>().object();
  player.Step();
  EXPECT_NEAR(wide.LocalScale().x, 4.0f / 3, 0.001f);
}

}  // namespace
}  // namespace game
