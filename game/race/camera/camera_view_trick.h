#pragma once

#include "game/race/camera/camera_view_start.h"

namespace game {

// The side view of a trick, and how strongly it shows: in, hold, and out again, whatever the trick does
// meanwhile.
class CameraViewTrick : public CameraViewStart {
 public:
  enum class TrickState { Undefined, FadeIn, Hold, FadeOut };
  static constexpr float DURATION_FADEIN = 0.6f, DURATION_HOLD = 0.5f, DURATION_FADEOUT = 0.9f;  // seconds

  using CameraViewStart::CameraViewStart;
  float Pullback() const override { return 6.5f; }
  float TurnAngle() const override { return -60 + 45 * turnAngleBlend_; }
  float CamAltitude() const override { return 0.5f; }
  float LookAhead() const override { return 0.25f; }

  // 0..1. Asking moves the fade on by a frame.
  float GetBlendAmount(bool inTrick);

 private:
  void Enter(TrickState state);

  TrickState state_ = TrickState::Undefined;
  float trickTimer_ = 0, currentBlendAmount_ = 0, turnAngleBlend_ = 0;
};

}  // namespace game
