/*
 * Works out how far the bike drifts sideways in a corner and turns that into forces along the
 * road. Each running step Cornering applies a current boost or penalty, follows the active
 * trigger, brakes towards the apex, picks a target line and moves the smoothed drive line and
 * drift towards it. Holding fills a meter by distance and width of drift; once it is full,
 * pressing again past the apex can start a boost. Holding from the entry until the bike is off the
 * track brings a penalty instead. The corner's own state is wiped when its trigger reports the
 * end.
 */
#include "engine/math/numbers.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_wheel.h"
#include "game/race/track/riding_triggers.h"

// Corners. The simulated bike never leaves its plane; a second layer, seen from above, works out how far it
// drifts outwards (the drive line, metres) and how much it turns against the track (the drift, degrees). Both
// are signed like the corner: positive in left-hand ones.
namespace game {
namespace {

constexpr float kApex = 0.4f;         // progress from which a boost may start
constexpr float kStraighten = 0.7f;   // progress from which a boost leads back to the middle
constexpr float kStraightPace = 4;    // the drift ends so much faster outside corners
constexpr float kPressedDown = 0.5f;  // metres of altitude
constexpr int kOffTrackStepsAllowed = 8;

// In practice a test for exact zero, which the targets use to mean the middle of the track.
bool IsNothing(float value) { return std::abs(value) < 1e-37f; }

}  // namespace

float Bike::CurrentTrackWidth() const { return TrackRoot::GetTrackWidth(BodyPosition()); }

// Seen from above, the turned bike reaches half its wheelbase times the sine of the drift to
// either side. With a drive line of 1 m, a wheelbase of 1.5 m and 30 degrees, the wheels are at
// 0.625 and 1.375 m.
Bike::Lateral Bike::GetWheelsRelativeToTrack() const {
  float half = std::abs(std::sin(cornerDrift_ * kRadians)) * wheelbase_ / 2;
  return {cornerDriveline_ - half, cornerDriveline_ + half};
}

Bike::Lateral Bike::GetWheelsRelativeToWidth() const {
  Lateral wheels = GetWheelsRelativeToTrack();
  return {wheels.smaller / REFERENCE_DRIFT_WIDTH, wheels.larger / REFERENCE_DRIFT_WIDTH};
}

// Uses the fixed reference width, not the real track: 1 means 1.5 m from the centre. A wheel at
// 1.375 m gives 0.92.
float Bike::GetHighestRelativeWheelExcentricity() const {
  Lateral wheels = GetWheelsRelativeToWidth();
  return 2 * std::max(std::abs(wheels.smaller), std::abs(wheels.larger));
}

float Bike::CornerOvershootDistance() const {
  if (!InCorner()) return cornerOvershootDistanceMin;
  return std::clamp(std::abs(corner_.activeCornerTrigger->apexDistance), cornerOvershootDistanceMin,
                    cornerOvershootDistanceMax);
}

// With a maximum of 40 m, corners up to 20 m long brake fully and one of 80 m brakes at a quarter.
float Bike::SlowdownCornerLengthCompensation() const {
  return InCorner() ? Clamp01(cornerOvershootDistanceMax * 0.5f / corner_.activeCornerTrigger->endDistance)
                    : 0;
}

// Measured against the real track width, unlike IsOffTrack. The factor fills the gauge early, with
// a wheel at 77% of the half width: on a 4 m track, at about 1.54 m.
float Bike::CornerOverflow() const {
  Lateral wheels = GetWheelsRelativeToTrack();
  float half = CurrentTrackWidth() * 0.5f;
  if (half < 0.01f) return 0;
  return Clamp01(std::max(std::abs(wheels.smaller), std::abs(wheels.larger)) * 1.3f / half);
}

float Bike::RelativeWheelPos() const {
  float half = CurrentTrackWidth() * 0.5f;
  if (half < 0.01f) return 0;
  Lateral wheels = GetWheelsRelativeToTrack();
  return std::max(Clamp01(std::abs(wheels.smaller) / half), Clamp01(std::abs(wheels.larger) / half));
}

bool Bike::IsOffTrack() const {
  return host_->AllowCornering() && InCorner() && GetHighestRelativeWheelExcentricity() >= 1;
}

void Bike::OnEnterCorner(CornerLeaningTrigger& trigger) {
  if (Airborne() && Altitude() > 50) {
    Kill(false);
    return;
  }
  // Everything not named here starts afresh, including the meter and the note that the finger was
  // lifted. The boost timer lies outside corner_, so a boost from the previous corner goes on
  // pushing.
  corner_ = {.activeCornerTrigger = trigger,
             .cornerBoostable = host_->AllowCornering(),
             .cornerMaxDrift = corner_.cornerMaxDrift};  // until the corner's end
  // Drops most of the drift left from the previous corner, which may have turned the other way.
  cornerDriftLinear_ *= 0.2f;
  host_->SetControlHint(ControlHint::Corner);
}

void Bike::Cornering() {
  if (cornerBoostTimer_ > 0.01f) {
    BoostAlgorithm(cornerBoostCurve, cornerBoostTimer_, cornerBoostDuration, cornerBoostForce_);
    host_->KickFieldOfView(std::max(cornerBoostForce_ / 220, 0.2f));
  }
  // A boost silences the penalty, though its timer runs on meanwhile.
  if (!corner_.cornerBoostEngaged) CornerPenalty();

  const float travelled = Distance(BodyPosition(), cornerDriftLastPosition_);
  // Updated outside corners as well, or the first step of a corner would count the whole straight
  // as travelled.
  cornerDriftLastPosition_ = BodyPosition();
  if (!FollowCorner()) {
    CalculateSmoothedCornerValues(travelled, 0, 0, kStraightPace);
    return;
  }
  BrakeIntoCorner();

  // Both flags latch: one step without the finger marks the corner as released until the next
  // begins. More than 0.5 m up, the bike is pressed down and keeps its drifting line even without
  // the finger.
  const bool held = ControlDown(), pressedDown = Airborne() && Altitude() > kPressedDown;
  (held ? corner_.cornerControlEngaged : corner_.cornerControlReleased) = true;
  if (pressedDown) PressWheelsDown(airControlDownforceMin);
  if (held && !corner_.cornerBoostEngaged)
    corner_.cornerTotalDriftDistance +=
        travelled * SolveDriftingPoints(GetHighestRelativeWheelExcentricity());

  CornerLine line = held || pressedDown ? DriftingLine() : CornerLine();
  // The line is stored first because BoostedLine holds the bike there. Too narrow a drift declines
  // the boost, and the next held step tries again.
  if (held && IsCornerBoostReady()) {
    cornerBoostDriveline_ = line.driveline;
    EvaluateCornerBoost();
  }
  if (corner_.cornerBoostEngaged) line = BoostedLine();
  // Too slow to drift: the bike heads for the middle and the meter empties. The first such step
  // also takes away the right to boost, which speeding up again does not bring back.
  if (Speed() < MIN_CORNERING_SPEED) {
    line.driveline = line.drift = corner_.cornerTotalDriftDistance = 0;
    if (!std::exchange(cornerCanceled_, true)) corner_.cornerBoostable = false;
  }
  CalculateSmoothedCornerValues(travelled, line.driveline, line.drift, line.pace);
  CheckOvershoot(held && !pressedDown);
}

// False outside corners and at their end.
bool Bike::FollowCorner() {
  if (!InCorner()) {
    cornerCanceled_ = false;
    cornerOffTicks_ = 0;
    return false;
  }
  float lean, progress;
  // On false the trigger is done; lean and progress are then left unused and the corner is
  // forgotten, its widest drift included.
  if (!corner_.activeCornerTrigger->UpdateLeaning(BodyPosition().x, lean, progress)) {
    corner_ = {};
    host_->SetControlHint(ControlHint::Normal);
    return false;
  }
  cornerApexReached_ = progress >= kApex;
  corner_.cornerProgress = progress;
  cornerAngle_ = lean;
  return true;
}

void Bike::BrakeIntoCorner() {
  const TrackFeature* feature = TrackRoot::FindTrackFeature(BodyPosition());
  if (cornerApexReached_ || (feature && feature->type == TrackFeature::Type::Uphill)) return;
  // Grows with the square of the progress and stops at the apex. At top speed in a short corner,
  // progress 0.2 costs 0.32 of the engine power and nearly 0.4 costs 1.28.
  float brake = 4 * corner_.cornerProgress * corner_.cornerProgress * Clamp01(RelativeSpeed());
  bikeBody->AddForce(mapForward_ * (brake * enginePower * -2 * SlowdownCornerLengthCompensation()));
}

Bike::CornerLine Bike::DriftingLine() const {
  if (!corner_.cornerBoostable) return {};
  // Chosen with the wheel reach in mind: at a peak drift of 45 degrees sine and cosine are equal,
  // so the outer wheel would sit exactly 1.5 m out, where IsOffTrack begins. A larger angle
  // carries it beyond.
  const float outwards = -0.5f * wheelbase_ * std::cos(peakCornerDrift * kRadians) + 1.5f;
  return {-CurrentCornerDirection() * outwards, -CurrentCornerDirection() * peakCornerDrift};
}

Bike::CornerLine Bike::BoostedLine() const {
  // The return speeds up from pace 1 at progress 0.7 to 4 at the end, which matches kStraightPace,
  // so leaving the corner brings no jump.
  if (corner_.cornerProgress >= kStraighten) return {.pace = (corner_.cornerProgress - kStraighten) * 10 + 1};
  const float share = cornerDriftCurve.Evaluate(Clamp01(cornerBoostTimer_)) * cornerBoostMultiplier_;
  return {cornerBoostDriveline_, -CurrentCornerDirection() * share * peakCornerDrift};
}

// Past the apex with a full meter, and not held all the way.
bool Bike::IsCornerBoostReady() const {
  return cornerApexReached_ && corner_.cornerBoostable && corner_.cornerControlReleased &&
         !corner_.cornerBoostEngaged &&
         corner_.cornerTotalDriftDistance >= corner_.activeCornerTrigger->boostFillDistance;
}

// Held from the entry until a wheel leaves the track: too fast for this corner.
void Bike::CheckOvershoot(bool held) {
  // One lift of the finger anywhere in the corner rules the penalty out, and a single step back on
  // the track restarts the count.
  if (!held || corner_.cornerBoostEngaged || corner_.cornerControlReleased || !IsOffTrack()) {
    cornerOffTicks_ = 0;
    return;
  }
  cornerPenaltyTimer_ = cornerPenaltyDuration;
  // The ninth step off in a row, 0.18 s, costs the boost. Clearing cornerBoostable also keeps the
  // event from repeating and sends the bike back to the middle.
  if (corner_.cornerBoostable && ++cornerOffTicks_ > kOffTrackStepsAllowed) {
    controlFeedback_.triggerCornerPenalty = true;
    corner_.cornerBoostable = false;
  }
}

void Bike::EvaluateCornerBoost() {
  float overflow = CornerOverflow();
  if (overflow <= 0.4f) return;
  host_->Play(RideSound::BoostSlide);
  // Width scales both length and force: an overflow of 0.8 gives 0.82 of each.
  cornerBoostMultiplier_ = 0.1f + 0.9f * overflow;
  cornerBoostTimer_ = cornerBoostMultiplier_ * cornerBoostDuration;
  float speed = InverseLerp(minCornerBoostSpeed, maxCornerBoostSpeed, Clamp01(RelativeSpeed()));
  cornerBoostForce_ = cornerBoostMultiplier_ * Lerp(minCornerBoostForce, maxCornerBoostForce, speed);
  corner_.cornerBoostEngaged = true;
}

void Bike::CornerPenalty() {
  if (cornerPenaltyTimer_ <= 0.01f) return;
  // The penalty only takes off excess speed; at half the top speed it ends at once.
  if (RelativeSpeed() <= 0.5f) {
    cornerPenaltyTimer_ = 0;
    return;
  }
  float progress = 1 - Clamp01(cornerPenaltyTimer_ / cornerPenaltyDuration);
  float share = Clamp01(cornerPenaltyCurve.Evaluate(progress));
  bikeBody->AddForce(mapForward_ * -Lerp(cornerPenaltyMin, cornerPenaltyMax, share));
}

void Bike::CalculateSmoothedCornerValues(float travelled, float rawLine, float rawDrift, float factor) {
  // Steps under about 3 cm, some 1.6 m/s, leave the drift as it is, so a nearly standing bike does
  // not turn on the spot.
  if (bikeBody->Velocity().LengthSquared() <= 0.25f || travelled * travelled <= 0.001f) return;
  // Progress goes by distance, not time. At 20 m/s a step covers 0.4 m; with an overshoot distance
  // of 20 m that is a share of 0.02, or 6 cm of drive line at pace 1.
  float share = travelled / CornerOvershootDistance();
  if (IsNothing(rawDrift) && IsNothing(rawLine)) share *= cornerCounterSteerWeight;

  auto approach = [](float value, float target, float step, float reach) {
    if (std::abs(value - target) <= reach) return target;
    // Zero has no sign to tell the direction, so it needs its own way back.
    if (IsNothing(target)) return MoveTowards(value, 0, step);
    return value + (target > 0 ? step : -step);
  };
  float lineStep = share * factor * REFERENCE_DRIFT_WIDTH, driftStep = share * factor * peakCornerDrift;
  cornerDrivelineLinear_ = approach(cornerDrivelineLinear_, rawLine, lineStep, lineStep * 1.01f);
  cornerDriftLinear_ = approach(cornerDriftLinear_, rawDrift, driftStep, driftStep);
  float shape = 1;
  if (!IsNothing(peakCornerDrift)) {
    cornerDrivelineLinear_ =
        std::clamp(cornerDrivelineLinear_, -REFERENCE_DRIFT_WIDTH, REFERENCE_DRIFT_WIDTH);
    cornerDriftLinear_ = std::clamp(cornerDriftLinear_, -peakCornerDrift, peakCornerDrift);
    shape = Clamp01(cornerDriftCurve.Evaluate(Clamp01(std::abs(cornerDriftLinear_) / peakCornerDrift)));
  }
  // The linear values are kept apart from the shaped ones; shaping the stored value would apply
  // the curve again each step. Both use the drift's share, so line and angle ease together.
  cornerDriveline_ = cornerDrivelineLinear_ * shape;
  cornerDrift_ = cornerDriftLinear_ * shape;
}

}  // namespace game
