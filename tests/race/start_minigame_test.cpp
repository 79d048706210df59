#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "game/race/start/start_minigame.h"

namespace game {
namespace {

// The zone of the revs at the end of the countdown counts, whatever they did before.
TEST(StartMinigame, RevsAtTheEndDecide) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  struct Case {
    float before, atTheEnd, result;
  };
  for (const Case& expected : {Case{0.7f, 0, 0}, {0, 0.4f, 0.5f}, {1, 0.72f, 1}, {0.72f, 1, 0.3f}}) {
    Object& gauge = Object::Instantiate("race/rev-gauge");
    engine.Frame(0.02f);
    StartMinigameController::ShowMinigame();
    engine.Frame(0.02f);
    EXPECT_FALSE(StartMinigameController::Running());
    StartMinigameController::BeginMinigame();
    int steps = 0;
    while (StartMinigameController::Running() && steps < 500) {
      StartMinigameController::SetNormalizedRpm(++steps < 190 ? expected.before : expected.atTheEnd);
      engine.Frame(0.02f);
    }
    EXPECT_NEAR(steps, 200, 2);
    EXPECT_TRUE(StartMinigameController::Finished());
    EXPECT_FLOAT_EQ(StartMinigameController::Result(), expected.result);
    gauge.Destroy();
    engine.Frame(0.02f);
  }
}

TEST(DigitalLcd, DimsALeadingZeroAndRefusesOtherLengths) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  DigitalLcd& lcd = *Object::Instantiate("race/rev-gauge").FindInChildren<DigitalLcd>(true);
  lcd.SetValue("07.5");
  EXPECT_EQ(lcd.elements[1]->text, "7");
  EXPECT_EQ(lcd.elements[0]->color.a, lcd.fadedColor.a);
  lcd.SetValue("10.0");
  EXPECT_EQ(lcd.elements[0]->color.a, 1);
  EXPECT_THROW(lcd.SetValue("100.0"), std::out_of_range);
}

}  // namespace
}  // namespace game
