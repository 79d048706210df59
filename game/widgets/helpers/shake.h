#pragma once

#include "engine/animation/animator.h"
#include "game/audio/ui_sounds.h"

namespace game {

// Says no without a dialog: the touched thing shakes. Its animator uses the graph "animators/shake".
inline void Shake(const Ref<Animator>& shakeAnimator) {
  UISounds::Play(AudioEnum::HudFeedbackNegative);
  if (shakeAnimator) shakeAnimator->SetTrigger("Animate");
}

}  // namespace game
