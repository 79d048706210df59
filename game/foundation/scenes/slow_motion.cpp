/*
 * Ramps the game's time scale along curves, down to zero and back to one, and scales the physics
 * step, the largest frame step and the sun's height with it. The static calls act on the one
 * registered instance and do nothing, or report "not slowed", without it. SlowDown and SpeedUp
 * each stop the running routines before starting a new ramp, so two ramps do not compete for the
 * time settings. The slowed state outlasts the ramps: it is set when slowing starts and cleared by
 * a delayed routine after speeding up, or at once by Cancel.
 */
#include "game/foundation/scenes/slow_motion.h"

#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/render/sun_light.h"
#include "game/foundation/calls/audio_calls.h"
#include "game/foundation/exceptions.h"

namespace game {

COMPONENT(SlowMotionUtil);

bool SlowMotionUtil::IsSlowed() { return instance_ && instance_->isSlowed_; }

float SlowMotionUtil::UnscaledRunDuration() {
  // The start time is back at 0 once a speed-up has run out, so 0 means "no run". Started at 12.0
  // and now at 14.5 gives 2.5.
  if (!IsSlowed() || instance_->slowDownStartTime_ <= 0) return 0;
  return static_cast<float>(Time::unscaledNow - instance_->slowDownStartTime_);
}

void SlowMotionUtil::SlowDown() {
  if (!instance_) return;
  Upstairs<AudioCalls>().TransitionToMixerSnapshot("TutorialSlowdown", 1);
  instance_->StopRamps();
  instance_->ramp_ =
      instance_->task_CurveTimeScale(instance_->slowDownCurve, instance_->slowMotionDuration, true);
  instance_->isSlowed_ = true;
  instance_->slowDownStartTime_ = Time::unscaledNow;
}

void SlowMotionUtil::SpeedUp() {
  if (!instance_) return;
  Upstairs<AudioCalls>().TransitionToMixerSnapshot("Normal", 0.1f);
  instance_->StopRamps();
  instance_->ramp_ =
      instance_->task_CurveTimeScale(instance_->speedUpCurve, instance_->speedUpDuration, false);
  // The flag stays set for the length of the speed-up. A SlowDown in that time stops this timer,
  // which would otherwise clear the flag in the middle of the new run.
  instance_->timer_ = instance_->task_ResetSlowDownStartTime();
}

void SlowMotionUtil::Cancel() {
  if (!instance_) return;
  // Time scale and sun are reset only for a run in progress; otherwise a scale set by somebody
  // else stays as it is.
  if (instance_->isSlowed_) {
    Upstairs<AudioCalls>().TransitionToMixerSnapshot("Normal", 0.1f);
    Time::scale = 1;
    instance_->TurnSun(1);
  }
  instance_->StopRamps();
  instance_->RestoreSteps();
  instance_->isSlowed_ = false;
}

void SlowMotionUtil::Hold(bool held) {
  if (instance_) instance_->held_ = held;
}

void SlowMotionUtil::OnCreated() {
  if (instance_) throw SingletonObjectAlreadyExistsException();
  instance_ = this;
}

void SlowMotionUtil::OnStarted() {
  defaultFixedDeltaTime_ = Time::fixedStep;
  defaultMaxDeltaTime_ = Time::maximumDelta;
}

void SlowMotionUtil::OnDestroyed() {
  // An instance that was refused in OnCreated must not touch the time of the registered one.
  if (instance_ != this) return;
  if (isSlowed_) {  // nobody else would set the time going again
    Time::scale = 1;
    RestoreSteps();
  }
}

void SlowMotionUtil::StopRamps() {
  ramp_.Stop();
  timer_.Stop();
}

void SlowMotionUtil::RestoreSteps() {
  Time::fixedStep = defaultFixedDeltaTime_;
  Time::maximumDelta = defaultMaxDeltaTime_;
}

void SlowMotionUtil::FindSun() {
  // While slowed the sun is already turned, so reading it now would take the lowered angle for
  // daylight.
  if (isSlowed_) return;
  if (!sun)
    if (auto* light = engine::Scenes::FindComponent<engine::SunLight>()) sun = &light->object();
  if (sun) daylight_ = sun->LocalRotation().EulerAngles();
}

void SlowMotionUtil::TurnSun(float share) {
  constexpr float kLowest = 8.9f;  // degrees; shadows get no longer
  // The floor is the smaller of 8.9 and the sun's own height. From 50 degrees a curve value of 0.1
  // gives 5, raised to 8.9; a sun that stands at 6 is held at 6 and not lifted.
  const float height = std::max(sunCurve.Evaluate(share) * daylight_.x, std::min(kLowest, daylight_.x));
  if (sun) sun->SetLocalRotation(Quat::Euler(height, daylight_.y, daylight_.z));
}

Routine SlowMotionUtil::task_CurveTimeScale(Curve curve, float duration, bool slowDown) {
  FindSun();
  // Counts unscaled time, since scaled time would stall as the scale nears zero. While held the
  // timer stands still and the time settings are left alone. At scale 0.5 a step of 0.02 becomes
  // 0.01.
  for (float timer = 0; timer < duration; timer += held_ ? 0 : Time::unscaledDelta) {
    if (held_) {
      co_await EndOfFrame();
      continue;
    }
    float scale = Clamp01(curve.Evaluate(timer / duration));
    Time::scale = scale;
    Time::maximumDelta = scale * defaultMaxDeltaTime_;
    Time::fixedStep = scale * defaultFixedDeltaTime_;
    TurnSun(slowDown ? 1 - timer / duration : timer / duration);
    co_await EndOfFrame();
  }
  // The loop ends before the curve is read at its very end, so the exact end values are set here.
  // A duration of 0 skips the loop, and with it the division, and comes straight here.
  Time::scale = slowDown ? 0.0f : 1.0f;
  Time::maximumDelta = slowDown ? 0 : defaultMaxDeltaTime_;
  Time::fixedStep = slowDown ? 0 : defaultFixedDeltaTime_;
  TurnSun(slowDown ? 0 : 1);
}

Routine SlowMotionUtil::task_ResetSlowDownStartTime() {
  co_await Seconds(speedUpDuration);
  slowDownStartTime_ = 0;
  isSlowed_ = false;
}

}  // namespace game
