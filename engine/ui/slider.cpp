/*
 * Keeps a value in its range and shows it through the anchors of fill and handle. Follow turns a
 * touch into a value for Set, which tells the listeners; a value written straight to the field is
 * shown by OnLateFrame, without `changed`.
 */
#include "engine/ui/slider.h"

#include <algorithm>
#include <cmath>

namespace engine {

COMPONENT(Slider);

float Slider::Part() const { return InverseLerp(minimum, maximum, value); }

void Slider::Set(float newValue, bool tell) {
  // std::clamp needs bounds in order, so a maximum below the minimum counts as equal to it.
  newValue = std::clamp(newValue, minimum, std::max(minimum, maximum));
  if (wholeNumbers) newValue = std::round(newValue);
  bool different = newValue != value;
  value = newValue;
  Show();
  if (different && tell) changed(value);
}

void Slider::OnLateFrame() {
  if (Part() != shown_) Show();
}

void Slider::Show() {
  shown_ = Part();
  if (fill) {
    fill->anchorMin.x = 0;
    fill->anchorMax.x = shown_;
  }
  if (handle) handle->anchorMin.x = handle->anchorMax.x = shown_;
}

void Slider::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
  if (!handle || !IsInteractable()) return;
  UiRect* track = handle->Parent();
  if (!track) return;
  Rect local = track->Local();
  // On a track from -100 with a width of 200, a touch at 50 is 150 / 200 = 0.75 of the way.
  if (local.width > 0)
    Set(Lerp(minimum, maximum, (track->FromScreen(event.position).x - local.x) / local.width));
}

}  // namespace engine
