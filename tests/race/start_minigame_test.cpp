/*
 * Runs the rev minigame of the start and checks its gauge and digits. The controller is static and
 * goes from ShowMinigame through BeginMinigame to Finished, fed with revs before each frame; the
 * result is read at the end. The gauge and the display are also driven directly, without a
 * countdown.
 */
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
    // Showing the gauge does not start the countdown; that takes BeginMinigame.
    EXPECT_FALSE(StartMinigameController::Running());
    StartMinigameController::BeginMinigame();
    int steps = 0;
    // The countdown ends itself after about 200 frames of 0.02 s, which is four seconds. The cap
    // of 500 keeps a countdown that does not end from hanging the test.
    while (StartMinigameController::Running() && steps < 500) {
      // The revs change at step 190, roughly ten frames before the end. In the third case 1 turns
      // into 0.72 just in time and still gets the full result; in the last it is the other way
      // round, and gets 0.3.
      StartMinigameController::SetNormalizedRpm(++steps < 190 ? expected.before : expected.atTheEnd);
      engine.Frame(0.02f);
    }
    EXPECT_NEAR(steps, 200, 2);
    EXPECT_TRUE(StartMinigameController::Finished());
    EXPECT_FLOAT_EQ(StartMinigameController::Result(), expected.result);
    // The old gauge has to go, with a frame to do so, before the next case builds its own.
    gauge.Destroy();
    engine.Frame(0.02f);
  }
}

TEST(RpmGauge, MarksItsZonesAndLightsTheOneThatTheRevsAreIn) {
  using Result = RpmGauge::MinigameResult;
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Object::Instantiate("race/rev-gauge");
  StartMinigameController::ShowMinigame();
  RpmGauge& gauge = *RpmGauge::Instance();
  gauge.SetValues(10000, 7500, 5000, 500);
  // The marks are evenly spaced: 5000, 7500 and 10000 revs lie 0.116 of a turn apart. Green ends
  // where red begins. A fill of 0.312 means a marker turned by -112.32 degrees.
  for (auto [marker, fill] : {std::pair{gauge.greenLineStartMarker, 0.312f},
                              {gauge.greenLineEndMarker, 0.428f},
                              {gauge.redLineStartMarker, 0.428f},
                              {gauge.redLineEndMarker, 0.544f}})
    EXPECT_LT(Angle(marker->LocalRotation(), Quat::Euler(0, 0, fill * -360)), 0.2f) << marker->name;

  struct Case {
    float revs;
    Result result;
    bool green, red;
    Ref<Object> hint;
  };
  gauge.UpdateGauge(4000, Result::BelowGreenArea);
  EXPECT_FALSE(gauge.tutorialRevMore->activeSelf()) << "hints are for the lesson";
  gauge.ShowTutorialTexts = true;
  // Green stays lit at 9000, since the revs have passed through it on the way to red. Just one
  // hint shows at a time.
  for (const Case& at : {Case{6000, Result::GreenArea, true, false, gauge.tutorialRevKeepSteady},
                         {9000, Result::AboveGreenArea, true, true, gauge.tutorialRevLess},
                         {4000, Result::BelowGreenArea, false, false, gauge.tutorialRevMore}}) {
    gauge.UpdateGauge(at.revs, at.result);
    EXPECT_EQ(gauge.greenLineFill->object().activeSelf(), at.green) << at.revs;
    EXPECT_EQ(gauge.redLineFill->object().activeSelf(), at.red) << at.revs;
    for (const Ref<Object>& hint :
         {gauge.tutorialRevMore, gauge.tutorialRevLess, gauge.tutorialRevKeepSteady})
      EXPECT_EQ(hint->activeSelf(), hint.Get() == at.hint.Get()) << at.revs;
  }
}

TEST(DigitalLcd, DimsALeadingZeroAndRefusesOtherLengths) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  DigitalLcd& lcd = *Object::Instantiate("race/rev-gauge").FindInChildren<DigitalLcd>(true);
  lcd.SetValue("07.5");
  // The leading zero is faded but keeps its place, so the 7 is still the second element. A first
  // digit of 1 is fully opaque again, and five characters are one too many.
  EXPECT_EQ(lcd.elements[1]->text, "7");
  EXPECT_EQ(lcd.elements[0]->color.a, lcd.fadedColor.a);
  lcd.SetValue("10.0");
  EXPECT_EQ(lcd.elements[0]->color.a, 1);
  EXPECT_THROW(lcd.SetValue("100.0"), std::out_of_range);
}

}  // namespace
}  // namespace game
