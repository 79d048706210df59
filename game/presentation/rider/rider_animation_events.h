#pragma once

#include <functional>
#include <string_view>

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "game/presentation/rider/rider_ik.h"

namespace game {

// Fades the corrections of a rider's pose in and out. The rider's movements may call the fades as events:
// "FadeOutIK" with the seconds as value.
class RiderAnimationEvents : public Component, public AnimationListener {
 public:
  FIELDS(RiderAnimationEvents, inertiaImpulseCurve)
  static constexpr float INERTIA_ON_WEIGHT = 0.25f, INERTIA_OFF_WEIGHT = 0.01f;
  Curve inertiaImpulseCurve = Curve::Linear({{0, 1}, {0.15f, 0}, {1, 1}});

  // The player's and the live opponent's rider; ghosts only hold on.
  void SetFullQualityIk(bool value);

  void TurnOnIK();
  void TurnOffIK();
  void FadeInIK(float duration);
  void FadeOutIK(float duration);
  void FadeInArmRelaxers(float duration);
  void FadeOutArmRelaxers(float duration);
  void FadeInFootIK(float duration);
  void FadeOutFootIK(float duration);
  void FadeInInertia(float duration);
  void FadeOutInertia(float duration);
  // Down at once and back along the curve: a hard landing lets the body drop.
  void FadeOutInertiaImpulse(float duration);
  void FadeInAimIK(float duration);
  void FadeOutAimIK(float duration);
  void SetHairBlendShapeUp(float) {}  // no movement asks for it

  void OnCreated() override;
  void OnStarted() override;
  void OnAnimationEvent(std::string_view name, std::string_view value) override;

 private:
  using Write = std::function<void(float)>;
  // Replaces what runs on the channel.
  void Fade(Routine& channel, float start, float target, float duration, Write write, bool impulse = false);
  Routine task_Fade(float start, float target, float duration, Write write, bool impulse);
  void FadeWeight(Routine& channel, float RiderIk::*weight, float target, float duration);
  void FadeInertia(float target, float duration);
  void FadeFeet(float target, float duration);

  Ref<RiderIk> ik_;
  bool useInertia_ = false, useAimIk_ = false, useExtraDetails_ = false;
  float restingInertia_ = 0;  // the weight that an impulse comes back to
  Routine fadeAim_, fadeArmRelaxers_, fadeFeet_, fadeIk_, fadeInertia_;
};

}  // namespace game
