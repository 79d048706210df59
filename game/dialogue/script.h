#pragma once

#include "game/dialogue/tutorial_step.h"

namespace game {

// Writes a sequence for the tutorial's runner, one moment a line:
//
//   Script()
//       .Point("SHOP", "FTUE_STORE_1", TooltipSide::Left)
//       .Say("FTUE_STORE_4")
//       .Do([] { ... })
//       .Run();
//
// Texts are keys; SayText takes one that is ready.
class Script {
 public:
  using Action = TutorialStep::Action;
  using Layout = MentorDialog::ButtonLayout;

  // How a line is said; as it stands, the first mentor says it and the player taps on.
  struct Manner {
    std::string_view speaker = NPCCharacter::KEY_CHARACTER_KELUNE_BRESKO;
    TooltipSide side = TooltipSide::Left;
    Layout layout = Layout::Continue;
    std::string_view title = "", question = "";
    Action afterNo = {};  // and after "continue", when the line ends its sequence
    bool dimmer = true;
    float predelay = 0;  // seconds
    bool rewards = false;
  };

  Script& Say(std::string_view key) { return Say(key, Manner()); }
  Script& Say(std::string_view key, const Manner& manner);
  Script& SayText(const std::string& text, const Manner& manner);

  // The player presses that button. Without a tip its key is empty.
  Script& Point(std::string buttonId, std::string_view tip, TooltipSide side);
  // It is only shown, until the player taps anywhere: Show, WaitForTap, Hide.
  Script& Show(std::string buttonId, std::string_view tip, TooltipSide side);
  Script& WaitForTap();
  Script& Hide(std::string buttonId);

  Script& Wait(float seconds) { return Add(TutorialStep::CreateWaitTime(seconds)); }
  Script& Block() { return Add(TutorialStep::CreateToggleInputBlocker(true)); }
  Script& Unblock() { return Add(TutorialStep::CreateToggleInputBlocker(false)); }
  Script& Do(Action action) { return Add(TutorialStep::CreateMethodCall(std::move(action))); }
  // What it calls goes on with TutorialRoot::AdvanceTutorial.
  Script& DoAndStop(Action action) { return Add(TutorialStep::CreateMethodCall(std::move(action), true)); }
  Script& Add(TutorialStep step);

  // Behind whatever runs. A scene in which nobody talks skips it all.
  void Run(Action onComplete = {}, float delay = 0);

 private:
  TutorialSequence steps_;
};

}  // namespace game
