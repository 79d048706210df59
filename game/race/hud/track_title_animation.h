#pragma once

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/ui/text.h"

namespace game {

// The track's name and how to start while the race waits, and the countdown that takes its place: large
// letters over the track ahead.
class TrackTitleAnimation : public Component {
 public:
  FIELDS(TrackTitleAnimation, titleAnimator, title, difficulty, howToStart, countdownObject, disappearDelay)
  Ref<Animator> titleAnimator;
  Ref<Text> title, difficulty, howToStart;
  Ref<Object> countdownObject;  // its animator has the trigger "Countdown"
  float disappearDelay = 0.1f;  // seconds that the title outlasts the first touch

  static void Show();  // once a race
  static void Disappear();
  static void StartCountdown();
  static void Cancel();  // takes both away at once

  void OnCreated() override { instance_ = this; }
  void OnStarted() override;

 private:
  Routine task_Disappear();
  Routine task_Countdown();
  void PlaceCountdown();

  static inline Ref<TrackTitleAnimation> instance_;
};

}  // namespace game
