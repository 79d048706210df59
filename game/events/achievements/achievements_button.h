#pragma once

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"

namespace game {

// The way to the achievements from the main page. It finds out what waits there.
class AchievementsButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(AchievementsButton, canvasGroup, button)
  ACTIONS(OnClick)
  Ref<CanvasGroup> canvasGroup;
  Ref<Button> button;  // nothing reads it

  void OnStarted() override;
  void OnClick();

 private:
  engine::Routine task_Initialize();
};

}  // namespace game
