#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_wheel.h"
#include "game/race/track/riding_triggers.h"

// Crashes, and the limits that keep them rare.
namespace game {
namespace {

const float kSineOfSteepest = std::sin(Bike::MAX_BIKE_ANGLE * kRadians);
constexpr float kWreckPatience = 0.75f;  // seconds

}  // namespace

void Bike::Kill(bool scram) {
  if (state_ == State::Killed) return;
  SetKinematic(false);
  SetSystemVelocity({});
  bikeBody->AddForce({0, 500, 0});
  rearWheel->Body().AddForce({300, 0, 0});
  state_ = State::Killed;
  host_->OnCrashed(scram);
}

void Bike::OnEnterKill(KillTrigger&) {
  if (state_ != State::Killed) killTriggerPending_ = true;
}

// True while the bike lies the wrong way round or has a wheel in the ground. It may right itself for a
// moment.
bool Bike::CheckWreck() {
  bool rearSunk = rearWheel->IsBelowTerrain(), frontSunk = frontWheel->IsBelowTerrain();
  bool turnedOver = frontWheel->object().Position().x < rearWheel->object().Position().x;
  if (!rearSunk && !frontSunk && !turnedOver) {
    wreckTimer_ = 0;
    return false;
  }
  if (rearSunk) {
    TryFixWheelBelowTerrain(*rearWheel);
    TryFixWheelBelowTerrain(*rearWheel);
  }
  if (frontSunk) TryFixWheelBelowTerrain(*frontWheel);
  wreckTimer_ += Time::fixedStep;
  if (wreckTimer_ > kWreckPatience) Kill(false);
  return true;
}

void Bike::TryFixWheelBelowTerrain(BikeWheel& wheel) {
  wheel.object().SetPosition(wheel.object().Position() + Vec3{0, wheel.Radius(), 0});
}

void Bike::HardLimitRotation() {
  float nose = Nose().y;
  if (std::abs(nose) <= kSineOfSteepest) return;
  RotateRig((nose > 0 ? MAX_BIKE_ANGLE : -MAX_BIKE_ANGLE) - Pitch());
  ResetTorque(false);
  frontWheel->Body().SetVelocity(bikeBody->Velocity());
  rearWheel->Body().SetVelocity(bikeBody->Velocity());
}

}  // namespace game
