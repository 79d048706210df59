#pragma once

#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

// One button of the bar below the main menu, named for the page that it opens. The selected one's picture
// rises and grows.
class MainTabButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(MainTabButton, activeImages, scaledTransforms, animationCurve, text, activeTextColor,
         passiveTextColor, activeScale, activeOffset, activationDuration)
  ACTIONS(OnClick)
  std::vector<Ref<Graphic>> activeImages;  // shown only then
  std::vector<Ref<Object>> scaledTransforms;
  engine::Curve animationCurve;
  Ref<Text> text;
  engine::Color activeTextColor{1, 1, 1, 1}, passiveTextColor{1, 1, 1, 1};
  float activeScale = 1.3f;
  float activeOffset = 10;          // upwards
  float activationDuration = 0.1f;  // seconds

  void Selected(bool selected);  // which takes no press
  void SetPressable(bool pressable);
  void OnClick();

 private:
  engine::Routine task_Animate(bool activate);
  void Show(float part);  // 0: like the others, 1: selected

  bool highlighted_ = false;
};

}  // namespace game
