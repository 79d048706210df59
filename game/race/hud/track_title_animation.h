#pragma once

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/ui/text.h"

namespace game {

// The track's name while the race waits for its start, and the countdown that takes its place.
class TrackTitleAnimation : public Component {
 public:
  FIELDS(TrackTitleAnimation, titleAnimator, title, difficulty, countdownObject)
  Ref<Animator> titleAnimator;
  Ref<Text> title, difficulty;
  Ref<Object> countdownObject;  // its animator has the trigger "Countdown"

  static void Show();  // once a race
  static void Disappear();
  static void StartCountdown();

  void OnCreated() override { instance_ = this; }

 private:
  Routine task_Countdown();

  static inline Ref<TrackTitleAnimation> instance_;
};

}  // namespace game
