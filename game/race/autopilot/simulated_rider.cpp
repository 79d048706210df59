#include "game/race/autopilot/simulated_rider.h"

namespace game {

bool SimulatedRider::Think() {
  float dt = Time::fixedStep;
  sinceRelease_ += dt;
  bool wish = WantsToHold();
  if (wish != wanted_) {
    wanted_ = wish;
    sinceChange_ = 0;
  }
  sinceChange_ += dt;
  if (held_ != wanted_ && sinceChange_ >= habits_.reaction) {
    held_ = wanted_;
    if (!held_) sinceRelease_ = 0;
  }
  return held_;
}

bool SimulatedRider::WantsToHold() {
  if (Tired()) return true;
  if (bike_.Airborne()) return HoldsInFlight();
  // Let go and press again, at the foot of the jump.
  bool marked = (habits_.scrubs && bike_.InScrubZone()) || (habits_.tricks && bike_.InTrickZone());
  if (marked && !bike_.SpecialMoveInFlight()) return sinceRelease_ < Bike::TAP_AND_HOLD_SENSITIVITY;
  if (habits_.dares > 0 && bike_.Speed() > habits_.dares) return false;
  return !bike_.InCorner() || HoldsInCorner();
}

bool SimulatedRider::HoldsInCorner() const {
  constexpr float kCrawling = 35;    // km/h
  constexpr float kNearEdge = 0.8f;  // of the drift gauge
  if (habits_.corners == InCorners::Holds || bike_.Speed() < kCrawling) return true;
  if (habits_.corners == InCorners::Slides)
    return bike_.CornerControlReleased() || bike_.CornerOverflow() < kNearEdge;
  return bike_.CornerProgress() < 0.08f || bike_.CornerProgress() > 0.38f;
}

bool SimulatedRider::HoldsInFlight() {
  // Pressing again that soon asks for a scrub. Made on the way down, it is a crash: the hop off the lip is
  // short.
  if (!held_ && bike_.InScrubZone() && sinceRelease_ < Bike::TAP_AND_HOLD_SENSITIVITY) return false;
  if (habits_.air == InTheAir::Aims) return judge_.ShouldHold(held_, habits_.reaction);
  return habits_.air == InTheAir::Holds;
}

}  // namespace game
