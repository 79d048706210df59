#include "game/race/bike/simulated_rider.h"

#include "engine/physics/rigid_body.h"
#include "game/race/bike/physics_helpers.h"

namespace game {
namespace {

constexpr float kSight = 60;       // metres of road ahead that a rider judges
constexpr float kPressedDown = 8;  // m/s² that holding adds to a bike's weight

}  // namespace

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
  // Let go and press again, at the foot of the jump.
  if (habits_.scrubs && bike_.InScrubZone() && !bike_.SpecialMoveInFlight() && !bike_.Airborne())
    return sinceRelease_ < 0.5f;
  if (bike_.Airborne()) return HoldsInFlight();
  if (bike_.InCorner()) return HoldsInCorner();
  return true;
}

bool SimulatedRider::HoldsInCorner() const {
  if (!habits_.eases || bike_.Speed() < 35) return true;
  float progress = bike_.CornerProgress();
  if (habits_.slides) return progress < 0.28f || progress > 0.36f;
  return progress < 0.08f || progress > 0.38f;
}

// Holding brings the bike down sooner and lays it along the ground; letting go carries it on and drops its
// nose. So a skilled rider flies on until holding leads to the middle of the landing zone.
bool SimulatedRider::HoldsInFlight() const {
  if (!habits_.aims) return !habits_.eases;
  if (bike_.MaxAltitude() < 1) return false;  // a hop
  if (bike_.Velocity().y < 0 && bike_.Altitude() < 1.5f) return true;
  float free = TouchdownX(0), held = TouchdownX(kPressedDown);
  for (float x = bike_.BodyPosition().x; x < free + 10; x += 1) {
    const TrackFeature* zone = TrackRoot::FindTrackFeature({x, 0, 0});
    if (!zone || zone->type != TrackFeature::Type::Downhill) continue;
    return TrackRoot::RelativePositionOnFeature({held, 0, 0}, *zone) > 0.35f ||
           (held > x && TrackRoot::FindTrackFeature({held, 0, 0}) != zone);
  }
  return false;
}

// Where the flight ends with so much more weight (m/s²).
float SimulatedRider::TouchdownX(float pressure) const {
  constexpr float kStep = 0.05f;
  Vec3 at = bike_.BodyPosition(), speed = bike_.Velocity();
  for (float from = at.x; at.x < from + kSight; at += speed * kStep) {
    speed.y -= (9.81f + pressure) * kStep;
    if (speed.y < 0 && PhysicsHelpers::DistanceToTerrain(at, -Vec3::Up()) > 900) break;
  }
  return at.x;
}

}  // namespace game
