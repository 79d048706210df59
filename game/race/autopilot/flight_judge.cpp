/*
 * Decides in the air whether a rider's finger should be down, by flying the jump in thought and
 * comparing what the landings are worth. ShouldHold has LookAhead sample the road, then lets
 * Imagine try different moments to press and Worth grade each touchdown. Both read the heights
 * through Road, so LookAhead must run before them.
 */
#include "game/race/autopilot/flight_judge.h"

#include "game/race/bike/physics_helpers.h"

namespace game {
namespace {

constexpr float kSight = 60;     // metres of road ahead that a rider judges
constexpr float kSample = 0.5f;  // metres between two looks at it
constexpr float kRideHeight = 0.65f;
constexpr float kGravity = 9.81f;
constexpr float kLongestFlight = 3;  // seconds

// What things are worth, as metres a second of speed.
constexpr float kPerfectLanding = 14, kBadLanding = -3;
constexpr float kSecondOnTheGround =
    4;  // the engine gains as much below the top speed, the tire loses it above
constexpr float kCrash = -100;

}  // namespace

// Pressing right after the reaction time is compared with pressing 0.08 s later, 0.16 s later and
// so on. One better result means wait; a tie means hold. Once a flight lands before its press,
// still later ones would be the same, and the search ends.
bool FlightJudge::ShouldHold(bool held, float reaction) {
  constexpr float kMoment = 0.08f;  // seconds
  LookAhead();
  float now = Worth(Imagine(held, reaction, 0));
  for (float pressAt = reaction + kMoment;; pressAt += kMoment) {
    Touchdown later = Imagine(held, reaction, pressAt);
    if (Worth(later) > now) return false;
    if (later.time <= pressAt) return true;
  }
}

void FlightJudge::LookAhead() {
  constexpr float kAbove = 100;
  Vec3 at = bike_.BodyPosition();
  auto seenTo = [this] { return seenFrom_ + static_cast<float>(heights_.size()) * kSample; };
  // Samples are kept between calls and only missing ones ahead are added. A bike outside the
  // sampled stretch starts them anew.
  if (at.x < seenFrom_ || at.x >= seenTo()) {
    seenFrom_ = at.x;
    heights_.clear();
  }
  while (seenTo() < at.x + kSight) {
    Vec3 above{seenTo(), at.y + kAbove, 0};
    heights_.push_back(above.y - PhysicsHelpers::DistanceToTerrain(above, -Vec3::Up()));
  }
}

float FlightJudge::Road(float x) const {
  // With seenFrom_ at 100, x = 101.2 gives place 2.4: 40 percent of the way from sample 2 to
  // sample 3. Outside the samples the nearest end's height holds.
  float place = std::max(x - seenFrom_, 0.0f) / kSample;
  auto index = static_cast<size_t>(place);
  if (index + 1 >= heights_.size()) return heights_.back();
  return Lerp(heights_[index], heights_[index + 1], place - std::floor(place));
}

FlightJudge::Touchdown FlightJudge::Imagine(bool held, float reaction, float pressAt) const {
  constexpr float kStep = 0.02f;
  float mass = bike_.BikeMainBody().mass + bike_.frontWheel->Body().mass + bike_.rearWheel->Body().mass;
  Touchdown flight{bike_.BodyPosition(), bike_.Velocity(), 0, held ? bike_.ControlAirTime() : 0,
                   bike_.MaxAltitude()};
  while (flight.time < kLongestFlight) {
    bool scrubs = flight.time < bike_.ScrubTimeLeft();
    Vec3 force = scrubs ? Vec3{bike_.scrubBoostForce, -2 * bike_.scrubDownforce, 0} : Vec3{};
    // Until the reaction time is over the finger stays as it was; after that it is down from
    // pressAt on, where 0 means at once.
    if (flight.time < reaction ? held : flight.time >= pressAt) {
      force.x -= scrubs ? bike_.brakeForceScrub : bike_.brakeForceAir;
      force.y -= 3 * Lerp(bike_.airControlDownforceMin, bike_.airControlDownforceMax,
                          bike_.AirControlResponse(flight.heldFor));
      flight.heldFor += kStep;
    } else {
      flight.heldFor = 0;
    }
    flight.velocity += (force / mass - Vec3{0, kGravity, 0}) * kStep;
    flight.position += flight.velocity * kStep;
    flight.time += kStep;
    float altitude = flight.position.y - kRideHeight - Road(flight.position.x);
    flight.highest = std::max(flight.highest, altitude);
    if (altitude < 0) break;
  }
  return flight;
}

float FlightJudge::Worth(const Touchdown& touchdown) const {
  // Landing amid a scrub or trick is a crash. Adding the time makes the later of two crashes the
  // better one.
  if (touchdown.time < std::max(bike_.ScrubTimeLeft(), bike_.TrickTimeLeft())) return kCrash + touchdown.time;
  float x = touchdown.position.x;
  Vec3 along = Vec3{2, Road(x + 1) - Road(x - 1), 0}.Normalized();
  float speed = Dot(touchdown.velocity, along);  // what points into the ground is lost
  // Landing at 20 m/s, which is 72 km/h, after 0.5 s is worth 20 - 0.5 * 4 = 18 below the top
  // speed and 22 above it.
  float worth =
      speed - touchdown.time * (speed * 3.6f < bike_.maxSpeed ? kSecondOnTheGround : -kSecondOnTheGround);
  worth -= std::max(Road(x + 6) - Road(x), 0.0f);  // a wall ahead: this is the bottom of a gap

  float flown = bike_.AirTime() + 2 * touchdown.time;  // the bike counts double
  if (flown <= Bike::MIN_AIRTIME_FOR_FORCED_LANDING_EFFECT) return worth;
  const TrackFeature* zone = TrackRoot::FindTrackFeature(touchdown.position);
  if (!zone || zone->type != TrackFeature::Type::Downhill || touchdown.highest <= 1)
    return worth + kBadLanding;
  float aim = bike_.landingAimCurve.Evaluate(TrackRoot::RelativePositionOnFeature(touchdown.position, *zone));
  // 0.7 with the finger up at touchdown, 1 when it has been down for accelerationTime.
  float revs = Lerp(0.7f, 1, touchdown.heldFor / bike_.accelerationTime);
  return worth + kPerfectLanding * aim * revs;
}

}  // namespace game
