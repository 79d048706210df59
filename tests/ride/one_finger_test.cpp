/*
 * Drives complete races in a headless engine and checks what one injected touch does on its way to
 * throttle, speed and the picture. The fixture brings a race to the point where the bike runs but
 * stands still, then listens to the controls. Tests put a finger down, move or lift it through one
 * helper, which also runs one frame, and read the result from the controls, the bike or its
 * visual. GoogleTest builds a new fixture, and with it a new engine, for each test.
 */
#include <gtest/gtest.h>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghost_player.h"
#include "tests/ride/quick_start.h"

// The way from the finger to the picture, in a whole race.
namespace game {
namespace {

class OneFinger : public testing::Test, public IControlListener {
 protected:
  void SetUp() override {
    ASSERT_TRUE(StartRace("TRACK_DESERT_LOW_1", 1));
    // Loading takes an unknown number of frames. The limit ends the wait after 3000 of them if the
    // race never gets ready; the later assertion on the bike's state then fails.
    for (int frame = 0; frame < 3000 && GameSession::SessionState() != GameSession::State::WaitToStart;
         ++frame)
      Step();
    Step(200);  // the curtain opens
    EXPECT_TRUE(std::isinf(Controls::TimeSinceLastTouchUp()));
    PlayerSession::LaunchIntercept();
    Step(2);
    ASSERT_EQ(PlayerSession::Bike()->BikeState(), Bike::State::Running);
    // Registered last, so that `heard` holds only what the test itself causes.
    Controls::RegisterListener(*this);
  }
  void TearDown() override { Controls::UnregisterListener(*this); }
  void OnTouchDown(Vec2) override { heard += "v"; }
  void OnTouchUp(Vec2) override { heard += "^"; }

  // Each frame lasts exactly one physics step, so counts given here are also counts of physics
  // steps.
  void Step(int count = 1) {
    for (int i = 0; i < count; ++i) engine.Frame(Time::fixedStep);
  }
  // `height` is a share of the screen, from its bottom. Tells whether the bike is then given throttle.
  bool Finger(TouchPhase phase, float height = 0.5f, int id = 1) {
    Input::InjectTouch(id, phase, {Screen::Size().x * 0.1f, Screen::Size().y * height});
    Step();
    return Controls::ControlDown();
  }

  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  // One "v" for each reported touch down and one "^" for each touch up, in the order in which they
  // came.
  std::string heard;
};

TEST_F(OneFinger, TheBikeAnswersInTheNextPhysicsStep) {
  Step(50);
  Bike& bike = *PlayerSession::Bike();
  int tick = bike.PhysicsTick();
  ASSERT_EQ(bike.Speed(), 0);
  Finger(TouchPhase::Began);
  ASSERT_EQ(bike.PhysicsTick(), tick + 1);
  EXPECT_GT(bike.Speed(), 0.1f);

  Step(10);
  EXPECT_TRUE(Controls::ControlDown()) << "a resting finger rides on";
  EXPECT_FALSE(Finger(TouchPhase::Ended));
  Step(10);
  // Ten steps of 0.02 s since the finger left.
  EXPECT_NEAR(Controls::TimeSinceLastTouchUp(), 0.2f, 0.001f);
  EXPECT_EQ(heard, "v^");
}

TEST_F(OneFinger, EdgesButtonsAndPanelsKeepTheirTouches) {
  EXPECT_FALSE(Finger(TouchPhase::Began, 0.99f));
  EXPECT_FALSE(Finger(TouchPhase::Ended, 0.99f));
  EXPECT_TRUE(std::isinf(Controls::TimeSinceLastTouchUp())) << "a touch that never rode is no tap";

  Object& sheet = Object::Make("Sheet");
  sheet.Add<Canvas>();
  Object& cover = Object::Make("Cover", &sheet);
  cover.Add<Image>();
  cover.Add<Button>();
  Step();
  EXPECT_FALSE(Finger(TouchPhase::Began, 0.01f));
  cover.SetActive(false);
  EXPECT_TRUE(Finger(TouchPhase::Moved, 0.012f)) << "slid onto free screen";
  cover.SetActive(true);
  EXPECT_TRUE(Finger(TouchPhase::Moved, 0.5f)) << "and back while riding";
  cover.SetActive(false);
  EXPECT_FALSE(Finger(TouchPhase::Canceled));

  // Covered controls give no throttle, but the listener still hears the touch: that is the last
  // "v" below. The first pair comes from the finger that slid onto free screen and was canceled.
  Controls::covered = true;
  EXPECT_FALSE(Finger(TouchPhase::Began));
  EXPECT_EQ(heard, "v^v");
}

TEST_F(OneFinger, AThumbOnTheEdgeDoesNotHideTheRidingFinger) {
  Finger(TouchPhase::Began, 0.99f, 1);
  Finger(TouchPhase::Began, 0.99f, 2);
  EXPECT_TRUE(Finger(TouchPhase::Moved, 0.5f, 1));
}

// 50 physics steps meet any number of frames: without smoothing, some frames would stand still.
TEST_F(OneFinger, BikesMoveEvenlyAtAnyFrameRate) {
  Bike& bike = *PlayerSession::Bike();
  Finger(TouchPhase::Began);
  std::vector<GhostPlayer*> ghosts = GhostsManager::GhostPlayers();
  ASSERT_FALSE(ghosts.empty());
  // The elements must share one type for the array's type to be deduced, hence the cast of the
  // ghost's visual.
  std::array visuals{bike.visualization,
                     static_cast<BikeVisual*>(ghosts[0]->object().FindInChildren<BikeVisualization>())};
  Step(50);
  for (float rate : {60.0f, 48.0f, 30.0f})
    for (BikeVisual* visual : visuals)
      for (int frame = 0; frame < 8; ++frame) {
        float before = visual->LastUpdateData().physicsPosition.x;
        engine.Frame(1 / rate);
        const BikeSnapshot& now = visual->LastUpdateData();
        // Distance per frame times frame rate is the shown speed; divided by the physical speed it
        // should be near 1. At 10 m/s and 60 frames a second that means about 0.167 m in every
        // frame, never 0 in one and 0.2 in the next.
        EXPECT_NEAR((now.physicsPosition.x - before) * rate / now.linearVelocity.x, 1, 0.08f) << rate;
      }

  // And so does the drift.
  for (int step = 0; step < 1000 && std::abs(bike.CurrentUpdateData().driftAmount) < 5; ++step) Step();
  // These 12 frames last 0.2 s and hold only about 10 physics steps, so an offset taken straight
  // from physics would repeat itself and fail the strict comparison.
  for (int frame = 0; frame < 12; ++frame) {
    float before = std::abs(bike.DisplayData().horizontalOffset);
    engine.Frame(1 / 60.0f);
    EXPECT_GT(std::abs(bike.DisplayData().horizontalOffset), before);
  }
}

TEST_F(OneFinger, AGhostWithoutLooksStillHasARider) {
  auto& ghost = Object::Make("Stranger").Add<GhostPlayer>();
  // Two empty snapshots and an opponent without bike, skin or clothes: the visual must fall back
  // to something with as many parts as a normal ghost has.
  ghost.Initialize(GhostData(std::vector<BikeSnapshot>(2), 100), std::make_shared<OpponentData>());
  for (int frame = 0; frame < 3000 && !ghost.Initialized(); ++frame) Step();
  auto parts = [](Object& root) { return root.FindInChildren<BikeVisualization>(true)->Renderers().size(); };
  EXPECT_EQ(parts(ghost.object()), parts(GhostsManager::GhostPlayers().at(0)->object()));
}

}  // namespace
}  // namespace game
