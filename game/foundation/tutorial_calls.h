#pragma once

#include "game/foundation/flags.h"
#include "game/foundation/upstairs.h"

namespace game {

// What the foundation asks of the tutorial. Races have LessonCalls.
struct TutorialCalls {
  virtual ~TutorialCalls() = default;
  virtual bool CanUseBackButton() { return true; }
  virtual void CheckAndLaunchTutorial(Flags::Flag /*newlyEnabled*/) {}
};

}  // namespace game
