#pragma once

#include <string>

#include "engine/animation/animator.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "game/widgets/controls/toggle_widget.h"

namespace game {

// The switch between the chosen trick and a random one. Only there once the player can do more than one
// mentor's trick. What he had chosen before he switched to random is kept on the phone.
class TrickBadge : public ToggleWidget {
 public:
  static constexpr const char* PREF_LOCAL_SELECTED_TRICK = "LOCAL_SELECTED_TRICK";
  FIELDS_OF(TrickBadge, ToggleWidget, trickImage, trickText, selectAnimator, canvasGroup, randomIcon)
  Ref<Image> trickImage;
  Ref<Text> trickText;
  Ref<Animator> selectAnimator;  // trigger "Select"
  Ref<CanvasGroup> canvasGroup;
  std::string randomIcon;

  static bool IsReady() { return instance_ != nullptr; }
  static void ChangeTrick();  // shows the player's choice
  static void SetVisibility();

  void OnCreated() override;

 private:
  static void CheckSavedTrick();
  void SetState(bool animate);
  void ShowTrick(const std::string& trick, bool animate);
  void ShowRandom();
  void OnToggleChanged_SelectTrick(bool isOn);
  engine::Routine task_Initialize();

  static inline Ref<TrickBadge> instance_;
};

}  // namespace game
