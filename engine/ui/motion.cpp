/*
 * Plays a short entrance and a steady turn in unscaled time. Switching on applies the first step,
 * late frames apply the following ones, and `time_` below 0 means that no entrance is running.
 */
#include "engine/ui/motion.h"

#include "engine/core/time.h"

namespace engine {

COMPONENT(Appear);
COMPONENT(Spin);

float EaseOut(float part) {
  float rest = 1 - Clamp01(part);
  return 1 - rest * rest * rest;
}

float EaseOutBack(float part) {
  constexpr float kSwing = 1.7f;
  float rest = Clamp01(part) - 1;
  return 1 + (kSwing + 1) * rest * rest * rest + kSwing * rest * rest;
}

void Appear::OnEnabled() {
  // Taken only at rest; midway the scale is a passing one.
  if (time_ < 0) restingScale_ = object().LocalScale();
  time_ = 0;
  Show(0);
}

void Appear::OnLateFrame() {
  if (time_ < 0) return;
  time_ += Time::unscaledDelta;
  float part = seconds > 0 ? (time_ - delay) / seconds : 1;
  Show(Clamp01(part));
  if (part >= 1) time_ = -1;
}

void Appear::OnDisabled() {
  // Switched off midway, it jumps to the end, so no shift, fade or scale is left half done.
  if (time_ >= 0) Show(1);
  time_ = -1;
}

void Appear::Show(float part) {
  UiRect& rect = UiRect::Of(object());
  rect.shift = from * (1 - EaseOut(part));
  rect.fade = Clamp01(part * 2);
  if (scale != 1) object().SetLocalScale(restingScale_ * LerpUnclamped(scale, 1, EaseOutBack(part)));
}

void Spin::OnFrame() { object().Rotate({0, 0, speed * Time::unscaledDelta}); }

}  // namespace engine
