#pragma once

#include <functional>

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/math/curve.h"

namespace game {

// Drives the camera between the places from which results and rewards are seen, and turns the page with it.
class ResultScreenAnimationManager : public Component {
 public:
  static constexpr float CAMERA_MOVE_FIRST_TIME = 1, CAMERA_MOVE_TIME = 0.5f;  // seconds
  FIELDS(ResultScreenAnimationManager, animationCurve, cameraTransform, menuAnimator, camStartPosition,
         camResultPosition, camResultDuelPosition, camRewardsPosition)
  Curve animationCurve = Curve::Linear({{0, 0}, {1, 1}});
  Ref<Object> cameraTransform;
  Ref<Animator> menuAnimator;
  Ref<Object> camStartPosition, camResultPosition, camResultDuelPosition, camRewardsPosition;

  std::function<void()> Callback_CameraDriveFinishRewards;

  void ActivateResults(bool isDuel);
  void ActivateRewards();
  Routine task_MoveCamera(Ref<Object> target, std::function<void()> cb_OnFinish, float time);

  void OnStarted() override;

 private:
  bool firstMovement_ = true;
  int drives_ = 0;
};

}  // namespace game
