/*
 * Shared ground for the tests of dialogue and tutorial. It builds the tutorial's overlay, finds
 * the dialogue inside it and offers short ways to make steps. Callbacks made by Note write one
 * word each into the diary, so a single string shows what ran and in which order.
 */
#pragma once

#include "game/dialogue/tutorial_root.h"
#include "tests/widgets/widgets.h"

namespace game {

using Layout = MentorDialog::ButtonLayout;
using Side = TooltipSide;

// A screen with the tutorial's overlay and the dialogue, and a diary of what was called.
class Talk : public Widgets {
 protected:
  // The function keeps a pointer to the fixture, so it must not be called after the test.
  std::function<void()> Note(std::string word) {
    return [this, word] { diary += word + " "; };
  }
  TutorialStep Call(std::string word) { return TutorialStep::CreateMethodCall(Note(std::move(word))); }
  static TutorialStep Line(std::string text, Layout layout = Layout::Continue,
                           TutorialStep::Action callback = {}) {
    return TutorialStep::CreateCharacterDialog(Side::Left, NPCCharacter::FindCharacter("MENTOR_KELUNE"),
                                               std::move(text), "", layout, std::move(callback));
  }
  void Answer(std::string_view button = "Continue") {
    // Gives a short line time to be typed out, since a press during typing would only complete the
    // text.
    Wait(0.5f);
    player.Press(button);
  }
  void ExpectNothingLeft() {
    // One frame for the overlay to clear up after its last step.
    player.Step();
    EXPECT_FALSE(runner.Visible() || MentorDialog::Visible() || AndroidBackListener::IsRegistered(&runner));
    EXPECT_FALSE(runner.canvas->enabled() || runner.inputBlocker->enabled());
    for (const char* part : {"Dimmer", "ButtonTip", "TitleBar", "Glow", "Placeholder", "Highlight Camera"})
      EXPECT_FALSE(TestDriver::Exists(part)) << part;
    EXPECT_TRUE(runner.buttonsContainer->Children().empty());
  }

  std::string diary;
  TutorialRoot& runner = *Object::Instantiate("dialogue/tutorial-root").Find<TutorialRoot>();
  // Declared after the runner because it is looked up in the runner's object.
  MentorDialog& dialog = *runner.object().FindInChildren<MentorDialog>();
};

}  // namespace game
