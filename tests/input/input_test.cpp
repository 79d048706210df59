/*
 * Feeds touches and keys into the input layer and checks what a frame then sees. Injected events
 * wait for the next frame, so the tests alternate between injecting and running frames. One test
 * opens a real window on a virtual display and moves the focus with xdotool, to compare a desktop
 * shell with a phone's.
 */
#include "engine/input/input.h"

#include <gtest/gtest.h>

#include "engine/core/component.h"
#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/input/screen.h"
#include "tests/render/virtual_display.h"

using namespace engine;

namespace {

struct InputTest : testing::Test {
  Engine engine{{.headless = true, .width = 540, .height = 960, .content = CONTENT_DIR}};
  void Frame() { engine.Frame(0.02f); }
  const Touch& TouchOf(int id) {
    for (const Touch& touch : Input::Touches())
      if (touch.id == id) return touch;
    throw std::runtime_error("no such touch");
  }
  TouchPhase PhaseOf(int id) { return TouchOf(id).phase; }
};

TEST_F(InputTest, ATouchGoesThroughItsPhases) {
  Input::InjectTouch(1, TouchPhase::Began, {100, 100});
  Frame();
  EXPECT_EQ(PhaseOf(1), TouchPhase::Began);
  Input::InjectTouch(1, TouchPhase::Moved, {110, 100});
  Input::InjectTouch(1, TouchPhase::Moved, {115, 104});
  Frame();
  EXPECT_EQ(PhaseOf(1), TouchPhase::Moved);
  // Moves within one frame add up: from (100, 100) to (115, 104).
  EXPECT_EQ(TouchOf(1).movement, (Vec2{15, 4}));
  Frame();
  EXPECT_EQ(PhaseOf(1), TouchPhase::Stationary);
  EXPECT_EQ(TouchOf(1).movement, Vec2{});
  Frame();
  Input::InjectTouch(1, TouchPhase::Ended, {115, 104});
  Frame();
  EXPECT_EQ(PhaseOf(1), TouchPhase::Ended);
  // Three frames of 0.02 s have passed since the last movement.
  EXPECT_NEAR(TouchOf(1).deltaTime, 0.06f, 1e-4f);
  Frame();
  EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(InputTest, TapsWithinOneFrameAreAllSeen) {
  for (int tap = 0; tap < 2; ++tap) {
    Input::InjectTouch(1, TouchPhase::Began, {5, 5});
    Input::InjectTouch(1, TouchPhase::Ended, {5, 5});
  }
  std::vector<TouchPhase> seen;
  // The phases of one finger are spread over frames, one each. Four are due, and two more frames
  // show that nothing follows.
  for (int i = 0; i < 6; ++i) {
    Frame();
    for (const Touch& touch : Input::Touches()) seen.push_back(touch.phase);
  }
  EXPECT_EQ(seen, (std::vector{TouchPhase::Began, TouchPhase::Ended, TouchPhase::Began, TouchPhase::Ended}));
}

TEST_F(InputTest, LosingTheFocusCancelsWhatIsDown) {
  Input::InjectTouch(1, TouchPhase::Began, {5, 5});
  Frame();
  // No frame has seen this touch yet, so it vanishes instead of being cancelled.
  Input::InjectTouch(2, TouchPhase::Began, {9, 9});
  Input::CancelTouches();
  Frame();
  ASSERT_EQ(Input::Touches().size(), 1u);
  EXPECT_EQ(PhaseOf(1), TouchPhase::Canceled);
  Input::InjectTouch(1, TouchPhase::Ended, {5, 5});  // the finger is lifted later
  Frame();
  EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(InputTest, KeysGoDownOnceAndTypingKeepsItsOrder) {
  Input::InjectText("ab");
  Input::InjectKey(Key::Backspace);
  Input::InjectText("c");
  Input::InjectKey(Key::Back);
  Input::InjectKey(Key::LeftShift);
  Frame();
  EXPECT_TRUE(Input::BackWentDown());
  EXPECT_TRUE(Input::IsDown(Key::LeftShift)) << "held, and nothing typed";
  // These are ab, Backspace, c and Back. Texts and keys share one queue, so it stays clear that
  // the Backspace came before the c.
  ASSERT_EQ(Input::Typing().size(), 4u);
  EXPECT_EQ(Input::Typing()[1].key, Key::Backspace);
  EXPECT_EQ(Input::Typing()[2].text, "c");
  Frame();
  EXPECT_FALSE(Input::BackWentDown());
  // Nothing has released the key, so it is still held although it went down only once.
  EXPECT_TRUE(Input::IsDown(Key::Back));
  EXPECT_TRUE(Input::Typing().empty());
}

// What the app hears when another window takes the focus and gives it back.
struct Ear : Component {
  FIELDS(Ear)
  void OnAppFocus(bool focused) override { heard += focused ? " focus" : " blur"; }
  void OnAppPaused(bool paused) override { heard += paused ? " pause" : " resume"; }
  std::string heard;
};

TEST(Shell, OnlyAPhonesPausesTheGameThatLosesTheFocus) {
  // The display has to be open before an engine that isn't headless is built.
  VirtualDisplay display;
  ASSERT_TRUE(display.IsOpen()) << "Xvfb is missing";
  for (auto [shell, expected] :
       {std::pair("GNOME", " blur focus"), {"Phosh:GNOME", " blur pause resume focus"}}) {
    setenv("XDG_CURRENT_DESKTOP", shell, 1);
    Engine engine({.content = CONTENT_DIR});
    Ear& ear = Object::Make("Ear").Add<Ear>();
    // The frames and pauses, at least a tenth of a second in all, give the window system time to
    // deliver its events.
    auto press = [&](const char* command) {
      ASSERT_EQ(std::system(command), 0);
      for (int frame = 0; frame < 20; ++frame) {
        engine.Frame(0.02f);
        usleep(5000);
      }
    };
    press("xdotool search --sync --name Zelt windowfocus");
    // Leaves out what the component heard while the window opened.
    ear.heard.clear();
    // Gives the focus to whatever window lies under the pointer at (799, 5).
    press("eval $(xdotool mousemove 799 5 getmouselocation --shell); xdotool windowfocus $WINDOW");
    press("xdotool search --name Zelt windowfocus");
    EXPECT_EQ(ear.heard, expected) << shell;
  }
}

TEST_F(InputTest, TheScreenHasTheSizeThatWasAskedFor) {
  EXPECT_EQ(Screen::Size(), (Vec2{540, 960}));
  EXPECT_EQ(Screen::SafeArea(), (Rect{0, 0, 540, 960}));
}

}  // namespace
