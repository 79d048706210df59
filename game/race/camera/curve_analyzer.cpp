/*
 * Turns one trigger call into three offsets that swell and fade over a timed transition.
 * BeginTurnTransition stores the goals and where the offsets stand now, each Tick moves them on by
 * the timer's progress, and Reset puts them back to zero.
 */
#include "game/race/camera/curve_analyzer.h"

#include <algorithm>

#include "engine/core/time.h"

namespace game {

void CurveAnalyzer::BeginTurnTransition(float duration, float maxPullback, float maxAltitudeChange,
                                        float angleOffset) {
  transitionTimer_ = transitionDuration_ = duration;
  maxPullback_ = maxPullback;
  maxAltitudeRise_ = maxAltitudeChange;
  transitionStartAngleOffset_ = currentAngleOffset;
  transitionStartPullback_ = currentPullback;
  transitionStartAltitudeChange_ = currentAltitudeChange;
  transitionAngleOffset_ = -angleOffset;
}

void CurveAnalyzer::Reset() {
  transitionTimer_ = currentAngleOffset = currentPullback = currentAltitudeChange = 0;
}

void CurveAnalyzer::Tick() {
  if (transitionTimer_ <= 0) return Reset();
  // The check above also guards this division: a duration of zero leaves the timer at zero.
  float progress = 1 - Clamp01(transitionTimer_ / transitionDuration_);
  float angle = Clamp01(transitionAngleOffsetBlend.Evaluate(progress));
  // Past halfway the swing counts from zero, so a falling curve leads home and not to the old
  // angle.
  currentAngleOffset =
      Lerp(progress <= 0.5f ? transitionStartAngleOffset_ : 0, transitionAngleOffset_, angle);
  float pull = std::max(transitionPullbackBlend.Evaluate(progress), 0.0f);
  currentPullback = transitionStartPullback_ * (1 - progress) + maxPullback_ * pull;
  currentAltitudeChange = transitionStartAltitudeChange_ * (1 - progress) + maxAltitudeRise_ * pull;
  transitionTimer_ -= Time::unscaledDelta;
  if (transitionTimer_ <= 0) Reset();
}

}  // namespace game
