/*
 * Moves the results camera between stations, eased by a curve, while animator triggers turn the
 * page. Both Activate methods start task_MoveCamera without waiting for it, so drives can overlap;
 * the shared counter drives_ lets only the newest one write the pose. The first call to
 * ActivateResults sets out from the start station and takes longer than later ones.
 */
#include "game/menus/results/result_screen_animation_manager.h"

#include "engine/core/object.h"
#include "engine/core/time.h"

namespace game {

COMPONENT(ResultScreenAnimationManager);

void ResultScreenAnimationManager::OnStarted() {
  if (firstMovement_) cameraTransform->SetPosition(camResultPosition->Position());
}

void ResultScreenAnimationManager::ActivateResults(bool isDuel) {
  float time = CAMERA_MOVE_TIME;
  if (std::exchange(firstMovement_, false)) {
    cameraTransform->SetPose(camStartPosition->Position(), camStartPosition->Rotation());
    time = CAMERA_MOVE_FIRST_TIME;
  } else {
    menuAnimator->SetTrigger("Results");
  }
  task_MoveCamera(isDuel ? camResultDuelPosition : camResultPosition, {}, time);
}

void ResultScreenAnimationManager::ActivateRewards() {
  menuAnimator->SetTrigger("Rewards");
  task_MoveCamera(camRewardsPosition, Callback_CameraDriveFinishRewards, CAMERA_MOVE_TIME);
}

// A drive that begins while another goes on takes over, from where the camera is.
Routine ResultScreenAnimationManager::task_MoveCamera(Ref<Object> target, std::function<void()> cb_OnFinish,
                                                      float time) {
  int drive = ++drives_;
  Vec3 from = cameraTransform->Position(), to = target->Position();
  Quat turnFrom = cameraTransform->Rotation(), turnTo = target->Rotation();
  for (float passed = 0; passed < time; passed += Time::delta) {
    float share = Clamp01(animationCurve.Evaluate(passed / time));
    if (drive == drives_) cameraTransform->SetPose(Lerp(from, to, share), Slerp(turnFrom, turnTo, share));
    co_await NextFrame();
  }
  if (drive == drives_) cameraTransform->SetPose(to, turnTo);
  // Runs for an overtaken drive too, once its own time is up, so the callback must check for
  // itself which page is wanted by then.
  if (cb_OnFinish) cb_OnFinish();
}

}  // namespace game
