/*
 * Shows what a touch does at this moment of the race: accelerate, powerslide or press down.
 * SetState takes the situation and sets caption and arrow, while touches reported by Controls
 * change the colours and size. Whether the button can be seen follows from the state, the player's
 * setting or a tutorial, and silencing, which UpdateVisibility puts together. The static calls
 * work through the one instance that OnCreated stores.
 */
#include "game/menus/race/control_button.h"

#include "engine/core/object.h"
#include "engine/ui/canvas.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/lesson_calls.h"

namespace game {

COMPONENT(ControlButton);

namespace {

constexpr float kForwards = -90;  // degrees, from an arrow to the left

}  // namespace

void ControlButton::OnCreated() {
  instance_ = this;
  // Kept before the first touch paints over them; OnTouchUp and the Air state restore these
  // colours.
  originalColor_ = circleImage->color;
  originalArrowColor_ = arrowImage->color;
  text->text = LocalizationHelper::Find("CONTROL_BUTTON_ACCELERATE");
  arrowImage->object().SetLocalRotation(Quat::Euler(0, 0, kForwards));
  Controls::RegisterListener(*this);
  SetState(GameState::Other);
}

ControlButton::~ControlButton() { Controls::UnregisterListener(*this); }

void ControlButton::SetState(GameState state) {
  if (state_ == state) return;
  // Remembered even while there is no button to show it.
  state_ = state;
  if (instance_) instance_->ChangeGameState(state);
}

void ControlButton::ChangeGameState(GameState state) {
  buttonAnimator->SetTrigger("Change");
  auto show = [this](const char* caption, float arrowAngle) {
    ToggleVisibility(true);
    text->text = LocalizationHelper::Find(caption);
    arrowImage->object().SetLocalRotation(Quat::Euler(0, 0, arrowAngle));
  };
  switch (state) {
    case GameState::Normal:
      return show("CONTROL_BUTTON_ACCELERATE", kForwards);
    case GameState::Corner:
      // The arrow starts out pointing left, so a half turn points it right; the 90 for Air is the
      // opposite of kForwards.
      return show("CONTROL_BUTTON_POWERSLIDE", 180);
    case GameState::Air:
      // A finger still down from the ground would leave the highlight on, so taking off clears it.
      Paint(originalColor_, originalArrowColor_);
      return show("CONTROL_BUTTON_DOWNFORCE", 90);
    default:
      return ToggleVisibility(false);
  }
}

void ControlButton::ToggleCanvas() {
  if (Canvas* canvas = instance_ ? instance_->object().Find<Canvas>() : nullptr)
    canvas->SetEnabled(!canvas->enabled());
}

void ControlButton::SetVisibility(bool visible) {
  if (instance_) instance_->ToggleVisibility(visible);
}

void ControlButton::SetSilenced(bool silenced) {
  if (!instance_) return;
  // Kept apart from visible_, so that ending the silence brings back what the state last asked
  // for, including changes made meanwhile.
  instance_->silenced_ = silenced;
  instance_->UpdateVisibility();
}

void ControlButton::ToggleVisibility(bool visible) {
  visible_ = visible;
  UpdateVisibility();
}

void ControlButton::UpdateVisibility() {
  bool wanted = Settings::ShowControlButton() || Upstairs<LessonCalls>().IsTutorial();
  if (CanvasGroup* group = object().Find<CanvasGroup>())
    group->alpha = visible_ && wanted && !silenced_ ? 1 : 0;
}

void ControlButton::Paint(Color circle, Color arrow) {
  circleImage->color = circle;
  arrowImage->color = arrow;
}

void ControlButton::OnTouchDown(Vec2) {
  buttonAnimator->SetTrigger("Grow");
  Paint(highlightColor, arrowHighlightColor);
}

void ControlButton::OnTouchUp(Vec2) {
  buttonAnimator->SetTrigger("Shrink");
  Paint(originalColor_, originalArrowColor_);
}

}  // namespace game
