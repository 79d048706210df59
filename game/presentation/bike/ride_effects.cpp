/*
 * Keeps two dust systems under the axles and sets their rates each late frame from speed, drift
 * and throttle, then adds one burst when a flight ends. Nothing runs until the bike is initialized
 * and both axles were found.
 */
#include "game/presentation/bike/ride_effects.h"

#include "engine/core/time.h"
#include "engine/render/particle_system.h"
#include "game/presentation/bike/bike_visualization.h"

namespace game {

COMPONENT(RideEffects);

namespace {

constexpr float kWheelRadius = 0.3f;

void Follow(Object& effect, const Object& axle, Quat backwards) {
  effect.SetPose(axle.Position() - Vec3{0, kWheelRadius - 0.05f, 0}, backwards);
}

}  // namespace

void RideEffects::OnStarted() {
  bike_ = object().FindInParents<BikeVisualization>();
  rearAxle_ = object().Descendant("RearAxle");
  frontAxle_ = object().Descendant("FrontAxle");
}

void RideEffects::OnLateFrame() {
  if (!bike_ || !bike_->Initialized() || !rearAxle_ || !frontAxle_) return;
  const BikeSnapshot& ride = bike_->LastUpdateData();
  bool shown = !ride.isCrashed && !ride.idle;
  float speed = ride.linearVelocity.Length();
  float drift = Clamp01(std::abs(ride.driftAmount) / 40);
  Quat backwards = Quat::Look(-bike_->Forward() + Vec3{0, 0.55f, 0});

  Follow(*rearDust, *rearAxle_, backwards);
  Follow(*frontDust, *frontAxle_, backwards);
  float pull = ride.throttleEngaged ? 1 : 0.35f;
  // At speed 6 without drift the rate is 0.5 * 0.35 = 0.175 under throttle, and about 0.06
  // without.
  rearDust->Find<ParticleSystem>()->rateMultiplier =
      shown && !ride.rearWheelAirborne ? Clamp01(speed / 12) * (0.35f * pull + drift) : 0;
  frontDust->Find<ParticleSystem>()->rateMultiplier =
      shown && !ride.frontWheelAirborne ? Clamp01(speed / 25) * (0.15f + 0.6f * drift) : 0;

  bool airborne = ride.rearWheelAirborne && ride.frontWheelAirborne;
  // One wheel on the ground ends a flight. The vertical speed keeps soft touchdowns from raising a
  // burst.
  if (wasAirborne_ && !airborne && shown && std::abs(ride.linearVelocity.y) > 1) {
    Follow(*landingDust, *rearAxle_, Quat::Look(Vec3::Up()));
    landingDust->Find<ParticleSystem>()->Emit(static_cast<int>(std::min(6 + speed, 24.0f)));
  }
  // Must come after the test above, which needs the last frame's state.
  wasAirborne_ = airborne;
}

}  // namespace game
