/*
 * Blends a graphic's colour over unscaled time; a new fade starts from the blend reached so far,
 * so interrupting one causes no jump.
 */
#include "engine/ui/graphic.h"

#include "engine/core/time.h"

namespace engine {

void Graphic::CrossFade(Color target, float seconds) {
  fadeFrom_ = FadeNow();
  fadeTo_ = target;
  fadeStart_ = Time::unscaledNow;
  fadeSeconds_ = seconds;
}

Color Graphic::FadeNow() const {
  // Negative until the first fade.
  if (fadeStart_ < 0) return {};
  float part = fadeSeconds_ > 0 ? float(Time::unscaledNow - fadeStart_) / fadeSeconds_ : 1;
  return Lerp(fadeFrom_, fadeTo_, part);
}

Color Graphic::Tint() const { return fadeStart_ >= 0 ? color * FadeNow() : color; }

}  // namespace engine
