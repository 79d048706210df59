#pragma once

#include "engine/core/routine.h"
#include "engine/math/curve.h"

namespace game {

// Slows the game to a standstill for a lesson and speeds it up again, along curves of the scene, with the sun
// dimming and the sound slowing. One at a time.
class SlowMotionUtil : public engine::Component {
 public:
  FIELDS(SlowMotionUtil, slowMotionDuration, slowDownCurve, speedUpDuration, speedUpCurve, sunCurve, sun)
  float slowMotionDuration = 1, speedUpDuration = 0.5f;  // seconds
  engine::Curve slowDownCurve, speedUpCurve, sunCurve;
  Ref<Object> sun;  // the level's, unless the scene names one

  static bool IsSlowed();
  static float UnscaledRunDuration();  // real seconds since the slow-down began
  static void SlowDown();
  static void SpeedUp();
  static void Cancel();
  static void Hold(bool held);  // while a pause has stopped the time altogether

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  engine::Routine task_CurveTimeScale(engine::Curve curve, float duration, bool slowDown);
  engine::Routine task_ResetSlowDownStartTime();
  void FindSun();
  void TurnSun(float share);  // of its height in this level's weather
  void StopRamps();
  void RestoreSteps();

  static inline Ref<SlowMotionUtil> instance_;
  float defaultFixedDeltaTime_ = 0.02f, defaultMaxDeltaTime_ = 0.1f;
  engine::Routine ramp_, timer_;
  engine::Vec3 daylight_;  // the sun's angles while time runs
  bool isSlowed_ = false, held_ = false;
  double slowDownStartTime_ = 0;
};

}  // namespace game
