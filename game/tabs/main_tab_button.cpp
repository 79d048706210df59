/*
 * Passes a press on to MainTabs under the object's own name, and moves the button between its
 * plain and its selected look.
 */
#include "game/tabs/main_tab_button.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/tabs/main_tabs.h"

namespace game {

COMPONENT(MainTabButton);

void MainTabButton::OnClick() { MainTabs::OnTabPressed(object().name); }

void MainTabButton::Selected(bool selected) {
  text->color = selected ? activeTextColor : passiveTextColor;
  for (const Ref<Graphic>& image : activeImages) image->SetEnabled(selected);
  SetPressable(!selected);
  task_Animate(selected);
}

void MainTabButton::SetPressable(bool pressable) { object().Find<Button>()->SetEnabled(pressable); }

// Each step calls Show with a part from 0 to 1, and the call after the loop sets the exact end,
// also when activationDuration is 0.
Routine MainTabButton::task_Animate(bool activate) {
  for (float t = 0; t < activationDuration;) {
    t += Time::unscaledDelta;
    const float part = Clamp01(animationCurve.Evaluate(t / activationDuration));
    // A button that was not highlighted stays at 0 when deselected, so it does not shrink from a
    // size it never had.
    Show(activate ? part : highlighted_ ? 1 - part : 0);
    co_await EndOfFrame();
  }
  Show(activate ? 1 : 0);
  highlighted_ = activate;
}

void MainTabButton::Show(float part) {
  const float scale = LerpUnclamped(1, activeScale, part);
  for (const Ref<Object>& object : scaledTransforms) {
    object->SetLocalScale({scale, scale, scale});
    UiRect::Of(*object).shift = {0, activeOffset * part};
  }
}

}  // namespace game
