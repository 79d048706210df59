/*
 * Gives the widget tests a common fixture that runs the game without a window and acts as the
 * player's finger. A test makes a piece from a template, changes the record or sends touches,
 * steps the frames and reads the outcome. Pull and Swipe are built from Finger, which injects one
 * touch and lets frames pass. At the end, TearDown fails any test that has logged an error.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/test_driver.h"
#include "engine/ui/text.h"
#include "game/backend/game_answers.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/device/back_key.h"
#include "game/foundation/flags.h"
#include "game/ui/ui_answers.h"
#include "game/widgets/markers/attention_markers_helper.h"
#include "tests/english_texts.h"

namespace game {

// A screen of 480 x 854 pixels, English texts, a player's record and a clock, but no server.
class Widgets : public testing::Test {
 protected:
  Widgets() {
    DataContext::Current().player = &record;
    // Reads the member at each call, so a test moves the clock by changing now.
    DataContext::Current().now = [this] { return now; };
    BootState::allLoaded = true;
    Object::Make("BackKey").Add<AndroidBackListener>();
    overlays = Object::Instantiate("ui/overlays");
    screen.Add<Canvas>();
  }
  void TearDown() override { EXPECT_EQ(Log::ErrorCount(), errorsBefore); }

  // The first such component of a new piece on the screen.
  template <class T>
  T& Make(std::string_view templateName) {
    // The result isn't checked for null, so the template must contain a T.
    T& made = *Object::Instantiate(templateName, &screen).FindInChildren<T>(true);
    player.Step();
    return made;
  }
  // Counts 60 frames to the second, so Wait(0.3f) steps 18.
  void Wait(float seconds) { player.Step(RoundToInt(seconds * 60)); }
  void Finger(TouchPhase phase, Vec2 pixel, int frames = 1) {
    Input::InjectTouch(0, phase, pixel);
    player.Step(frames);
  }
  // Without letting go.
  void Pull(Vec2 from, Vec2 way, int frames) {
    Finger(TouchPhase::Began, from);
    // The moves are evenly spaced and the last one lands on from + way: 100 in 5 frames goes 20,
    // 40, 60, 80, 100.
    for (int i = 1; i <= frames; ++i) Finger(TouchPhase::Moved, from + way * (float(i) / float(frames)));
  }
  // The rest is the number of frames for which the finger lies still before it lifts.
  void Swipe(Vec2 from, Vec2 way, int frames, int rest = 0) {
    Pull(from, way, frames);
    player.Step(rest);
    Finger(TouchPhase::Ended, from + way);
  }
  static Rect PlaceOf(std::string_view name) { return UiRect::Of(TestDriver::Get(name)).OnScreen(); }

  // Members are built in this order. The errors are counted first, so those logged while the
  // engine and the screen are set up fail the test too, and the engine has to come before the
  // driver and the objects.
  int errorsBefore = Log::ErrorCount();
  EnglishTexts texts;
  PlayerData record;
  int64_t now = 1'800'000'000;
  Engine engine{{.headless = true, .width = 480, .height = 854, .content = CONTENT_DIR}};
  GameAnswers answers;
  Connected<UiCalls, UiAnswers> ui;
  Connected<WidgetCalls, WidgetAnswers> widgets;
  TestDriver player{engine};
  Ref<Object> overlays;
  Object& screen = Object::Make("Screen");
};

}  // namespace game
