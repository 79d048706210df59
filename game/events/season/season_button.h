#pragma once

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/selectable.h"
#include "game/events/season/season_points.h"
#include "game/widgets/counters/timer_view.h"

namespace game {

// The way to the season from the main page, with what waits there. It is away while there is none.
class SeasonButton : public ObserverBase, public engine::ActionTarget {
 public:
  struct ButtonLayout {
    FIELDS(ButtonLayout, root, buttonHighlight)
    Ref<Object> root;
    Ref<Graphic> buttonHighlight;  // what a finger presses
  };
  FIELDS_OF(SeasonButton, ObserverBase, layoutClaim, layoutNewMissions, layoutRegular, layoutCompleted,
            seasonNameLabel, collectMessageLabel, progressBar, canvasGroup, newMissionsTimerView, button)
  ACTIONS(OnClick)
  ButtonLayout layoutClaim, layoutNewMissions, layoutRegular, layoutCompleted;
  Ref<Text> seasonNameLabel, collectMessageLabel;
  RewardPointsProgressBar progressBar;
  Ref<CanvasGroup> canvasGroup;
  Ref<TimerView> newMissionsTimerView;
  Ref<Button> button;

  void OnEnabled() override;
  void Refresh() override;
  void OnClick();

 private:
  engine::Routine task_Initialize();
  void ActivateLayout(const ButtonLayout& layout);
  void ShowProgress();
  static bool CheckFtueBlock();

  bool initialized = false;
  int64_t missionsDeadline_ = 0;  // of the season as it is shown
  engine::Routine initializing_;
};

}  // namespace game
