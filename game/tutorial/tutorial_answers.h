#pragma once

#include "game/dialogue/tutorial_root.h"
#include "game/foundation/tutorial_calls.h"
#include "game/tutorial/tutorial_helper.h"

namespace game {

struct TutorialAnswers : TutorialCalls {
  bool CanUseBackButton() override { return TutorialRoot::CanUseBackButton(); }
  void CheckAndLaunchTutorial(Flags::Flag flag) override { TutorialPhases::CheckAndLaunchTutorial(flag); }
};

}  // namespace game
