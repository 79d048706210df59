/*
 * Checks the typewriter that reveals a label's text letter by letter. The whole text is in the
 * label from the start, with the part still to come wrapped in a transparent colour, so the tests
 * read the label to see how far it has got. They cover tags, pauses, skipping and a label that is
 * hidden or shown midway.
 */
#include "engine/core/time.h"
#include "tests/dialogue/talk.h"

namespace game {
namespace {

// The alpha is 00, so the letters are invisible but still take their room and the lines don't
// shift.
const std::string kUnseen = "<color=#00000000>";

class Typewriter : public Widgets {
 protected:
  // Each state of the label, until the text is complete.
  std::vector<std::string> Typed(std::string text) {
    prompter.Text(std::move(text));
    std::vector<std::string> states{label.text};
    // Stops after 600 frames even if the prompter never ends.
    for (int frame = 0; frame < 600 && prompter.Running(); ++frame) {
      player.Step();
      if (label.text != states.back()) states.push_back(label.text);
    }
    return states;
  }

  Text& label = Object::Make("Label", &screen).Add<Text>();
  TextPrompter& prompter = label.object().Add<TextPrompter>();
};

TEST_F(Typewriter, KeepsColoursBalancedAndLettersWhole) {
  // The unseen part loses its tags, and a tag that is open when the seen part ends is closed
  // there. A lone < counts as a letter, and a backslash with an n becomes a line break.
  EXPECT_THAT(Typed("Я<COLOR=#FF0000>語</color><\\nz"),
              testing::ElementsAre(kUnseen + "Я語<\nz</color>", "Я" + kUnseen + "語<\nz</color>",
                                   "Я<COLOR=#FF0000></color>" + kUnseen + "語<\nz</color>",
                                   "Я<COLOR=#FF0000>語</color>" + kUnseen + "<\nz</color>",
                                   "Я<COLOR=#FF0000>語</color><" + kUnseen + "\nz</color>",
                                   "Я<COLOR=#FF0000>語</color><\n" + kUnseen + "z</color>",
                                   "Я<COLOR=#FF0000>語</color><\nz"));
}

TEST_F(Typewriter, KeepsItsPaceWhileTheRaceStandsStillButNotWhilePaused) {
  // The text is all x, so the first < stands right behind the last visible letter and its position
  // is their number.
  auto letters = [&] { return double(label.text.find('<')); };
  Time::scale = 0;
  prompter.predelay = 1;
  prompter.charsPerSecond = 20;
  prompter.Text(std::string(100, 'x'));
  // The first second is the delay, then 20 letters follow in each second. The two paused seconds
  // add none.
  for (double expected : {0, 20, 40}) {
    Wait(1);
    EXPECT_NEAR(letters(), expected, 1);
    prompter.paused = true;
    Wait(2);
    EXPECT_NEAR(letters(), expected, 1);
    prompter.paused = false;
  }
}

TEST_F(Typewriter, SkipsItsPauseOnlyWhenAllowed) {
  // Too long to finish by itself in the three frames of a skip.
  const std::string text(200, 'x');
  auto skips = [&] {
    prompter.Skip();
    player.Step(3);
    return label.text == text && !prompter.Running();
  };
  prompter.predelay = 1;
  prompter.Text(text);
  EXPECT_TRUE(skips());
  prompter.allowPredelaySkip = false;
  prompter.Text(text);
  // A skip during the delay is dropped, not kept for later: typing still runs after 1.1 seconds
  // and needs a skip of its own.
  EXPECT_FALSE(skips());
  Wait(1.1f);
  EXPECT_TRUE(prompter.Running());
  EXPECT_TRUE(skips());
}

TEST_F(Typewriter, WaitsToBeShownAndEndsWhenHidden) {
  label.object().SetActive(false);
  prompter.Text("Hello there");
  Wait(1);
  label.object().SetActive(true);
  player.Step(3);
  EXPECT_TRUE(prompter.Running() && label.enabled());
  label.object().SetActive(false);
  EXPECT_FALSE(prompter.Running());
  // Hiding the label ends the typing with the full text in place.
  EXPECT_EQ(label.text, "Hello there");

  label.text = "Its own words";
  prompter.readTextAndRunOnEnable = true;
  label.object().SetActive(true);
  // No frame has passed, so the text is read and hidden within the activation itself.
  EXPECT_EQ(label.text, kUnseen + "Its own words</color>");
}

}  // namespace
}  // namespace game
