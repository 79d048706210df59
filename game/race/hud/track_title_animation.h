#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/text.h"

namespace game {

// The track's name, while the race waits for its start.
class TrackTitleAnimation : public Component {
 public:
  FIELDS(TrackTitleAnimation, titleAnimator, title, difficulty)
  Ref<Animator> titleAnimator;
  Ref<Text> title, difficulty;

  static void Show();  // once a race
  static void Disappear();

  void OnCreated() override { instance_ = this; }

 private:
  static inline Ref<TrackTitleAnimation> instance_;
};

}  // namespace game
