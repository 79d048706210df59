/*
 * Changes the weights of a RiderIk over time, on request from code or from events in the rider's
 * movements. The public fades pass through FadeWeight, FadeFeet or FadeInertia to Fade, which runs
 * task_Fade on a channel. Each kind of correction has its own channel, so different kinds overlap
 * while a new fade of the same kind replaces the old one. SetFullQualityIk decides whether the
 * inertia, aim and arm fades do anything; they are off until it is called with true.
 */
#include "game/presentation/rider/rider_animation_events.h"

#include <cmath>

#include "engine/core/time.h"

namespace game {

COMPONENT(RiderAnimationEvents);

void RiderAnimationEvents::OnCreated() { ik_ = object().Find<RiderIk>(); }

void RiderAnimationEvents::OnStarted() {
  if (ik_) ik_->SetEnabled(true);
}

void RiderAnimationEvents::SetFullQualityIk(bool value) {
  // The flags are kept even without a RiderIk. They gate later fades only: a fade that is already
  // running goes on.
  useInertia_ = useAimIk_ = useExtraDetails_ = value;
  if (!ik_) return;
  float weight = value ? 1 : 0;
  for (RiderIk::Limb foot : {RiderIk::FootRight, RiderIk::FootLeft})
    ik_->positionWeight[foot] = ik_->rotationWeight[foot] = weight;
  ik_->iterations = value ? 1 : 0;
}

void RiderAnimationEvents::TurnOnIK() {
  if (ik_) ik_->SetEnabled(true);
}

void RiderAnimationEvents::TurnOffIK() {
  if (ik_) ik_->SetEnabled(false);
}

void RiderAnimationEvents::Fade(Routine& channel, float start, float target, float duration, Write write,
                                bool impulse) {
  // The old fade has to stop before the new one starts, or both would write the same weight.
  channel.Stop();
  channel = task_Fade(start, target, duration, std::move(write), impulse);
}

Routine RiderAnimationEvents::task_Fade(float start, float target, float duration, Write write,
                                        bool impulse) {
  // An impulse ends where it began, a plain fade at its target.
  float end = impulse ? start : target;
  for (float t = 0; duration > 1e-6f && t < duration;) {
    t += Time::delta;
    float share = Clamp01(t / duration);
    // The curve gives the share of the way back to the start. From 0.25 with target 0.01 the
    // default curve reaches 0.01 at 15% of the time, is at 0.13 at 57.5% and ends at 0.25.
    write(impulse ? target + (start - target) * Clamp01(inertiaImpulseCurve.Evaluate(share))
                  : Lerp(start, target, share));
    co_await EndOfFrame();
  }
  // Writes the exact end value. A duration of practically zero skips the loop, and with it the
  // division, and goes straight to the target.
  write(duration > 1e-6f ? end : target);
}

void RiderAnimationEvents::FadeWeight(Routine& channel, float RiderIk::*weight, float target,
                                      float duration) {
  if (ik_)
    Fade(channel, ik_.Get()->*weight, target, duration,
         [this, weight](float now) { ik_.Get()->*weight = now; });
}

void RiderAnimationEvents::FadeInIK(float duration) { FadeWeight(fadeIk_, &RiderIk::ikWeight, 1, duration); }
void RiderAnimationEvents::FadeOutIK(float duration) { FadeWeight(fadeIk_, &RiderIk::ikWeight, 0, duration); }

void RiderAnimationEvents::FadeInArmRelaxers(float duration) {
  if (useExtraDetails_) FadeWeight(fadeArmRelaxers_, &RiderIk::twistWeight, 1, duration);
}

void RiderAnimationEvents::FadeOutArmRelaxers(float duration) {
  if (useExtraDetails_) FadeWeight(fadeArmRelaxers_, &RiderIk::twistWeight, 0, duration);
}

void RiderAnimationEvents::FadeFeet(float target, float duration) {
  if (!ik_) return;
  // The right foot's position weight serves as start for all four values, since this class writes
  // them together.
  Fade(fadeFeet_, ik_->positionWeight[RiderIk::FootRight], target, duration, [this](float weight) {
    for (RiderIk::Limb foot : {RiderIk::FootRight, RiderIk::FootLeft})
      ik_->positionWeight[foot] = ik_->rotationWeight[foot] = weight;
  });
}

void RiderAnimationEvents::FadeInFootIK(float duration) { FadeFeet(1, duration); }
void RiderAnimationEvents::FadeOutFootIK(float duration) { FadeFeet(0, duration); }

void RiderAnimationEvents::FadeInertia(float target, float duration) {
  if (!useInertia_) return;
  // Noted before the fade is done, so that an impulse cutting it short comes back to the new goal
  // and not to a value halfway.
  restingInertia_ = target;
  FadeWeight(fadeInertia_, &RiderIk::inertiaWeight, target, duration);
}

void RiderAnimationEvents::FadeInInertia(float duration) { FadeInertia(INERTIA_ON_WEIGHT, duration); }
void RiderAnimationEvents::FadeOutInertia(float duration) { FadeInertia(INERTIA_OFF_WEIGHT, duration); }

// Back to the resting weight, not to the present one: landings in quick succession would wear that down.
void RiderAnimationEvents::FadeOutInertiaImpulse(float duration) {
  if (!ik_ || !useInertia_) return;
  Write write = [this](float weight) { ik_->inertiaWeight = weight; };
  // Shares the channel with the plain inertia fades, so each of them ends the other.
  Fade(fadeInertia_, restingInertia_, INERTIA_OFF_WEIGHT, duration, write, true);
}

void RiderAnimationEvents::FadeInAimIK(float duration) {
  if (useAimIk_) FadeWeight(fadeAim_, &RiderIk::aimWeight, 1, duration);
}

void RiderAnimationEvents::FadeOutAimIK(float duration) {
  if (useAimIk_) FadeWeight(fadeAim_, &RiderIk::aimWeight, 0, duration);
}

void RiderAnimationEvents::OnAnimationEvent(std::string_view name, std::string_view value) {
  using Operation = void (RiderAnimationEvents::*)(float);
  // Only these fades can be called by name, with the event's value as seconds; the foot and aim
  // fades are left to code.
  static constexpr std::pair<std::string_view, Operation> operations[] = {
      {"FadeInIK", &RiderAnimationEvents::FadeInIK},
      {"FadeOutIK", &RiderAnimationEvents::FadeOutIK},
      {"FadeInArmRelaxers", &RiderAnimationEvents::FadeInArmRelaxers},
      {"FadeOutArmRelaxers", &RiderAnimationEvents::FadeOutArmRelaxers},
      {"FadeOutInertia", &RiderAnimationEvents::FadeOutInertia},
  };
  float seconds = 0;
  SetFromText(TypeOf<float>(), &seconds, value);
  for (auto [known, operation] : operations)
    if (known == name) (this->*operation)(seconds);
  // These two switch the whole component at once and take no duration, so they don't fit the
  // table's signature. An unknown name does nothing.
  if (name == "TurnOnIK") TurnOnIK();
  if (name == "TurnOffIK") TurnOffIK();
}

}  // namespace game
