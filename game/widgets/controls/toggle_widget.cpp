/*
 * Runs a switch whose notch follows a tap or a sideways drag. A drag is given to the notch or to
 * the surrounding list once, when it begins, and drag_ keeps that choice until DropNotch clears
 * it. Taps and drops both end in SetIsOn, and ShowState then moves the notch to its resting place,
 * by animation when the object is active.
 */
#include "game/widgets/controls/toggle_widget.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "game/audio/ui_sounds.h"

namespace game {

COMPONENT(ToggleWidget);

void ToggleWidget::OnCreated() {
  Toggle::OnCreated();
  changed.Add(*this, [this](bool isOn) {
    if (OnValueChanged) OnValueChanged(isOn);
  });
}

void ToggleWidget::SetIsOn(bool isOn) {
  // Also brings back a notch that was dropped on the side it came from.
  if (isOn == on) return ShowState(true);
  // Listeners run inside Set may destroy this switch, so self is checked before its members are
  // used again.
  Ref<ToggleWidget> self(this);
  Set(isOn);
  if (self && !change.empty()) ActionTarget::CallFrom(object(), change);
}

void ToggleWidget::OnClick_ToggleValue() {
  if (drag_ == Drag::None) SetIsOn(!on);
}

float ToggleWidget::RestingPlace() const {
  // With a width of 200 and the default places, on rests at 30 and off at -30.
  return background->Size().x / 2 * (on ? notchPlaces.x : notchPlaces.y);
}

void ToggleWidget::Paint(bool touched) {
  if (bgImage) bgImage->color = touched ? bgInteractColor : on ? bgOnColor : bgOffColor;
  if (notchImage) notchImage->color = touched ? interactColor : on ? onColor : offColor;
}

void ToggleWidget::ShowState(bool moving) {
  Toggle::ShowState(moving);
  animation_.Stop();
  if (!background || !notch) return;
  if (moving && IsActive()) return void(animation_ = task_Animate());
  notch->position = {RestingPlace(), 0};
  Paint(false);
}

Routine ToggleWidget::task_Animate() {
  float start = notch->position.x, end = RestingPlace();
  // Crossing 60 of 200 takes 0.1 * 60 / 200 = 0.03 seconds; at 0.01 or less the notch jumps.
  float duration = durationMultiplier * std::abs(end - start) / std::max(background->Size().x, 1.0f);
  for (float t = 0; t < duration && duration > 0.01f; t += Time::unscaledDelta) {
    notch->position = {Lerp(start, end, animationCurve.Evaluate(t / duration)), 0};
    co_await NextFrame();
  }
  notch->position = {end, 0};
  Paint(false);
}

void ToggleWidget::OnPointerDown(PointerEvent& event) {
  Toggle::OnPointerDown(event);
  if (!IsInteractable()) return;
  Paint(true);
  UISounds::Play(AudioEnum::MenuClick);
}

void ToggleWidget::OnPointerExit(PointerEvent& event) {
  Toggle::OnPointerExit(event);
  if (drag_ != Drag::Notch) Paint(false);
}

void ToggleWidget::OnPointerClick(PointerEvent&) {
  if (IsInteractable()) OnClick_ToggleValue();
}

void ToggleWidget::OnBeginDrag(PointerEvent& event) {
  Vec2 way = event.position - event.pressPosition;
  // Equal parts count as sideways: (10, 10) moves the notch, (10, 12) the list.
  bool takesNotch = IsInteractable() && background && notch && std::abs(way.x) >= std::abs(way.y) &&
                    background->ContainsScreenPoint(event.pressPosition);
  drag_ = takesNotch ? Drag::Notch : Drag::List;
  Paint(takesNotch);
  if (takesNotch) return animation_.Stop();
  Pointers::PassUp(object(), &DragHandler::OnBeginDrag, event);
}

void ToggleWidget::OnDrag(PointerEvent& event) {
  if (drag_ == Drag::List) Pointers::PassUp(object(), &DragHandler::OnDrag, event);
  if (drag_ != Drag::Notch) return;
  float reach = std::abs(background->Size().x * notchPlaces.x);
  notch->position.x =
      std::clamp(background->FromScreen(event.position).x - background->Local().Center().x, -reach, reach);
}

void ToggleWidget::OnEndDrag(PointerEvent& event) {
  // Passed up first, since DropNotch resets drag_.
  if (drag_ == Drag::List) Pointers::PassUp(object(), &DragHandler::OnEndDrag, event);
  DropNotch();
}

void ToggleWidget::DropNotch() {
  // Cleared before SetIsOn, so a listener that disables the switch can't drop the notch twice.
  if (std::exchange(drag_, Drag::None) != Drag::Notch) return;
  UISounds::Play(AudioEnum::MenuClick2);
  // Exactly the middle counts as off.
  SetIsOn(notch->position.x > 0);
}

void ToggleWidget::OnDisabled() { DropNotch(); }

void ToggleWidget::OnAppFocus(bool focused) { focused ? SetOn(on) : DropNotch(); }

}  // namespace game
