#pragma once

#include "engine/core/type.h"

namespace game {

// How the chase camera takes corners, and the swing that a camera-turn trigger of the track adds for a while.
struct CurveAnalyzer {
  FIELDS(CurveAnalyzer, corneringSmoothTime, corneringCorrectionAngleLeft, corneringCorrectionAngleRight,
         transitionAngleOffsetBlend, transitionPullbackBlend)
  float corneringSmoothTime = 1;                                                 // seconds
  float corneringCorrectionAngleLeft = -10, corneringCorrectionAngleRight = 10;  // degrees
  Curve transitionAngleOffsetBlend, transitionPullbackBlend;  // over the transition's progress

  float currentAngleOffset = 0, currentPullback = 0, currentAltitudeChange = 0;

  void BeginTurnTransition(float duration, float maxPullback, float maxAltitudeChange, float angleOffset);
  void Reset();
  void Tick();

 private:
  float transitionTimer_ = 0, transitionDuration_ = 0;  // real seconds
  float transitionStartAngleOffset_ = 0, transitionStartPullback_ = 0, transitionStartAltitudeChange_ = 0;
  float transitionAngleOffset_ = 0, maxPullback_ = 0, maxAltitudeRise_ = 0;
};

}  // namespace game
