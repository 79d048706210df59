#include "game/tabs/main_tab_button.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/tabs/main_tabs.h"

namespace game {

COMPONENT(MainTabButton);

void MainTabButton::OnClick() { MainTabs::ActivateTab(pageId); }

void MainTabButton::ActivateButton(bool activate, float time) {
  if (text) text->color = activate ? activeTextColor : passiveTextColor;
  for (const Ref<Graphic>& image : activeImages)
    if (image) image->SetEnabled(activate);
  for (const Ref<Graphic>& image : passiveImages)
    if (image) image->SetEnabled(!activate);
  if (auto* button = object().Find<Button>()) button->SetEnabled(!activate);
  task_Animate(activate, time);
}

Routine MainTabButton::task_Animate(bool activate, float time) {
  for (float t = 0; t < time;) {
    t += Time::unscaledDelta;
    float part = Clamp01(t / time);
    part = Clamp01(animationCurve.Empty() ? part : animationCurve.Evaluate(part));
    Show(activate ? part : highlighted_ ? 1 - part : 0);
    co_await EndOfFrame();
  }
  Show(activate ? 1 : 0);
  highlighted_ = activate;
}

void MainTabButton::Show(float part) {
  float scale = LerpUnclamped(passiveScale, activeScale, part);
  for (const Ref<Object>& object : scaledTransforms) {
    if (!object) continue;
    object->SetLocalScale({scale, scale, scale});
    UiRect::Of(*object).shift = {0, LerpUnclamped(passiveOffset, activeOffset, part)};
  }
  if (layoutElement) layoutElement->preferredWidth = LerpUnclamped(passiveWidth, activeWidth, part);
}

}  // namespace game
