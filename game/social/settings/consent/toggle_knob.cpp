/*
 * Draws a switch from three things: its state, whether its button can be used, and where the knob
 * stands between 0 (off) and 1 (on). A toggle slides the knob, while setting the state or the
 * usability from code moves it at once.
 */
#include "game/social/settings/consent/toggle_knob.h"

#include "engine/core/time.h"

namespace game {

COMPONENT(ToggleKnob);

namespace {

constexpr float kSlideSeconds = 0.2f;

// Halfway to white, alpha included: a channel of 0.2 becomes 0.6.
Color Paled(Color color) {
  return {(color.r + 1) / 2, (color.g + 1) / 2, (color.b + 1) / 2, (color.a + 1) / 2};
}

}  // namespace

bool ToggleKnob::Toggle() {
  isToggled_ = !isToggled_;
  UpdateGraphics(kSlideSeconds);
  return isToggled_;
}

void ToggleKnob::SetToggle(bool on) {
  isToggled_ = on;
  UpdateGraphics(0);
}

void ToggleKnob::SetInteractable(bool interactable) {
  button->interactable = interactable;
  UpdateGraphics(0);
}

void ToggleKnob::UpdateGraphics(float duration) {
  Color back = isToggled_ ? enabledColor : disabledColor, front = knobColor;
  if (!button->interactable) {
    back = useDefinedColorForInactive ? inactiveColor : Paled(back);
    front = useDefinedColorForInactive ? inactiveKnobColor : Paled(front);
  }
  backgroundImage->CrossFade(back, duration);
  knobImage->CrossFade(front, duration);
  // An older slide would otherwise go on moving the knob against the new one.
  toggleAnimation_.Stop();
  if (duration <= 0 || !button->IsActive()) return PlaceKnob(isToggled_);
  toggleAnimation_ = Slide(duration);
}

void ToggleKnob::PlaceKnob(float position) {
  position_ = position;
  UiRect& knob = knobImage->rect();
  // Measured from the middle of the parent: with a width of 80, position 0 gives -40 and 1 gives
  // 40.
  knob.position.x = (position - 0.5f) * knob.Parent()->Size().x;
}

Routine ToggleKnob::Slide(float duration) {
  // Starts from where the knob is, so a toggle in mid-slide turns back without a jump.
  float from = position_, target = isToggled_;
  for (float time = 0; time < duration;) {
    co_await NextFrame();
    time += Time::unscaledDelta;
    // The clamp makes the last step land exactly on the target, however long the frame was.
    PlaceKnob(from + Clamp01(time / duration) * (target - from));
  }
}

}  // namespace game
