/*
 * Runs the trick view's fade as a small state machine, advanced once per call. A fade that has
 * begun runs to its end even if the trick stops sooner.
 */
#include "game/race/camera/camera_view_trick.h"

#include "engine/core/time.h"

namespace game {
namespace {

float EaseInOut(float part) {
  part = Clamp01(part);
  // Starts and ends with no slope: a quarter of the way gives about 0.16.
  return part * part * (3 - 2 * part);
}

}  // namespace

void CameraViewTrick::Enter(TrickState state) {
  state_ = state;
  trickTimer_ = turnAngleBlend_ = 0;
}

float CameraViewTrick::GetBlendAmount(bool inTrick) {
  trickTimer_ += Time::delta;
  switch (state_) {
    case TrickState::FadeIn:
      currentBlendAmount_ = EaseInOut(trickTimer_ / DURATION_FADEIN);
      if (trickTimer_ >= DURATION_FADEIN) Enter(TrickState::Hold);
      break;
    case TrickState::Hold:
      if (trickTimer_ >= DURATION_HOLD) Enter(TrickState::FadeOut);
      break;
    case TrickState::FadeOut:
      turnAngleBlend_ = EaseInOut(trickTimer_ / DURATION_FADEOUT);
      currentBlendAmount_ = 1 - turnAngleBlend_;
      if (trickTimer_ < DURATION_FADEOUT) break;
      // A finished fade-out decides at once whether to start over. Enter resets the turn angle
      // just when the blend amount has reached 0.
      [[fallthrough]];
    case TrickState::Undefined:
      Enter(inTrick ? TrickState::FadeIn : TrickState::Undefined);
      break;
  }
  return currentBlendAmount_;
}

}  // namespace game
