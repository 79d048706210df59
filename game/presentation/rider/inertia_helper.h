#pragma once

#include "engine/core/object.h"
#include "game/frame_order.h"

namespace game {

class Bike;

// The rider's legs as springs: when the rear axle is kicked up the hips stay behind, when it drops they rise.
class InertiaHelper : public Component {
 public:
  static constexpr int kOrder = FrameOrder::Balance;
  FIELDS(InertiaHelper, effectorHip, HIP_TWEAK_Y, HIP_TWEAK_Z)
  Ref<Object> effectorHip;
  float HIP_TWEAK_Y = -0.1f, HIP_TWEAK_Z = -0.1f;  // where the effector rests in its parent, metres

  void Initialize(Bike* bike);  // without one the hips stay where the movement has them
  // Nothing asks whether it is active: with a bike the hips always move.
  void Activate() { active_ = static_cast<bool>(bike_); }
  void DeActivate() { active_ = false; }
  bool Active() const { return active_; }
  // Frozen hips follow the bike's pitch instead of its bumps. Nothing freezes them.
  void FreezeHip() { freezeHipY_ = true; }
  void UnFreezeHip() { freezeHipY_ = false; }

  void OnLateFrame() override;

 private:
  Ref<Bike> bike_;
  bool active_ = false, freezeHipY_ = false;
  float lastBikeRearVelocity_ = 0;
  Vec3 hipTarget_, hipTargetVel_;
};

}  // namespace game
