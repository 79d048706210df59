#pragma once

#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

// One button of the bar below the main menu. The selected one is wider, and its picture larger.
class MainTabButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(MainTabButton, pageId, activeWidth, passiveWidth, activeImages, passiveImages, scaledTransforms,
         animationCurve, layoutElement, text, activeTextColor, passiveTextColor, activeScale, passiveScale,
         activeOffset, passiveOffset, activationDuration)
  ACTIONS(OnClick)
  std::string pageId;  // "": the object's name
  float activeWidth = 130, passiveWidth = 88;
  std::vector<engine::Ref<engine::Graphic>> activeImages, passiveImages;  // shown only then
  std::vector<engine::Ref<engine::Object>> scaledTransforms;
  engine::Curve animationCurve;
  engine::Ref<engine::LayoutElement> layoutElement;
  engine::Ref<engine::Text> text;
  engine::Color activeTextColor{1, 1, 1, 1}, passiveTextColor{1, 1, 1, 1};
  float activeScale = 1.3f, passiveScale = 1;
  float activeOffset = 10, passiveOffset = 0;  // upwards
  float activationDuration = 0.1f;             // seconds

  const std::string& PageId() const { return pageId; }
  void Selected(bool selected) { ActivateButton(selected, activationDuration); }
  void ActivateButton(bool activate, float time);
  void OnClick();
  void OnCreated() override {
    if (pageId.empty()) pageId = object().name;
  }

 private:
  engine::Routine task_Animate(bool activate, float time);
  void Show(float part);  // 0: like the others, 1: selected

  bool highlighted_ = false;
};

}  // namespace game
