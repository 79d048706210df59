/*
 * Shifts the rider's hip effector each late frame against changes in the rear axle's vertical
 * speed. Initialize supplies the bike and the resting place; OnLateFrame smooths toward a target
 * and keeps the last speed for the next frame.
 */
#include "game/presentation/rider/inertia_helper.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"

namespace game {

COMPONENT(InertiaHelper);

void InertiaHelper::Initialize(Bike* bike) {
  if (!bike) return DeActivate();
  bike_ = bike;
  hipTarget_ = {0, HIP_TWEAK_Y, HIP_TWEAK_Z};
}

void InertiaHelper::OnLateFrame() {
  if (!bike_ || !effectorHip || Time::delta <= 0) return;
  if (freezeHipY_) {
    Vec3 target{0, bike_->BikeMainBody().object().Rotation().z - 0.15f, -0.1f};
    hipTarget_ = SmoothDamp(hipTarget_, target, hipTargetVel_, 0.05f, Time::delta);
  } else {
    constexpr float kGive = 0.4f;  // metres for each m/s that the axle gains in a frame
    float velocity = bike_->RearAxleLinearVelocity().y;
    // If the axle goes from 0 to 0.5 m/s upward, the target falls by 0.2, from -0.1 to -0.3; at a
    // steady speed it is back at rest.
    Vec3 target{0, HIP_TWEAK_Y + (lastBikeRearVelocity_ - velocity) * kGive, HIP_TWEAK_Z};
    hipTarget_ = SmoothDamp(hipTarget_, target, hipTargetVel_, 0.3f, Time::delta);
    lastBikeRearVelocity_ = velocity;
  }
  effectorHip->SetLocalPosition(hipTarget_);
}

}  // namespace game
