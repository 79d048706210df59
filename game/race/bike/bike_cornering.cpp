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

constexpr float kApex = 0.4f;  // progress from which a boost may start
constexpr int kOffTrackStepsAllowed = 8;

bool IsNothing(float value) { return std::abs(value) < 1e-37f; }

}  // namespace

float Bike::CurrentTrackWidth() const { return TrackRoot::GetTrackWidth(BodyPosition()); }

Bike::Lateral Bike::GetWheelsRelativeToTrack() const {
  float half = std::abs(std::sin(cornerDrift_ * kRadians)) * wheelbase_ / 2;
  return {cornerDriveline_ - half, cornerDriveline_ + half};
}

Bike::Lateral Bike::GetWheelsRelativeToWidth() const {
  Lateral wheels = GetWheelsRelativeToTrack();
  return {wheels.smaller / REFERENCE_DRIFT_WIDTH, wheels.larger / REFERENCE_DRIFT_WIDTH};
}

float Bike::GetHighestRelativeWheelExcentricity() const {
  Lateral wheels = GetWheelsRelativeToWidth();
  return 2 * std::max(std::abs(wheels.smaller), std::abs(wheels.larger));
}

float Bike::CornerOvershootDistance() const {
  if (!InCorner()) return cornerOvershootDistanceMin;
  return std::clamp(std::abs(activeCornerTrigger_->apexDistance), cornerOvershootDistanceMin,
                    cornerOvershootDistanceMax);
}

float Bike::SlowdownCornerLengthCompensation() const {
  return InCorner() ? Clamp01(cornerOvershootDistanceMax * 0.5f / activeCornerTrigger_->endDistance) : 0;
}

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
  cornerControlReleased_ = cornerBoostEngaged_ = cornerControlEngaged_ = false;
  cornerProgress_ = cornerTotalDriftDistance_ = 0;
  activeCornerTrigger_ = trigger;
  cornerDriftLinear_ *= 0.2f;
  cornerBoostable_ = host_->AllowCornering();
  host_->SetControlHint(ControlHint::Corner);
}

void Bike::LeaveCorner() {
  activeCornerTrigger_ = nullptr;
  cornerBoostable_ = cornerControlEngaged_ = cornerControlReleased_ = cornerBoostEngaged_ = false;
  cornerTotalDriftDistance_ = cornerMaxDrift_ = cornerProgress_ = 0;
  host_->SetControlHint(ControlHint::Normal);
}

void Bike::Cornering() {
  if (cornerBoostTimer_ > 0.01f) {
    BoostAlgorithm(cornerBoostCurve, cornerBoostTimer_, cornerBoostDuration, cornerBoostForce_);
    host_->KickFieldOfView(std::max(cornerBoostForce_ / 220, 0.2f));
  }
  if (!cornerBoostEngaged_) CornerPenalty();

  float travelled = Distance(BodyPosition(), cornerDriftLastPosition_);
  cornerDriftLastPosition_ = BodyPosition();
  if (!InCorner()) {
    cornerCanceled_ = false;
    cornerOffTicks_ = 0;
    CalculateSmoothedCornerValues(travelled, 0, 0, 4);
    return;
  }
  float lean, progress;
  if (!activeCornerTrigger_->UpdateLeaning(BodyPosition().x, lean, progress)) {
    LeaveCorner();
    CalculateSmoothedCornerValues(travelled, 0, 0, 4);
    return;
  }
  float side = activeCornerTrigger_->direction == CornerLeaningTrigger::Direction::Leftwards ? 1 : -1;
  cornerApexReached_ = progress >= kApex;
  cornerProgress_ = progress;
  cornerAngle_ = lean;

  const TrackFeature* feature = TrackRoot::FindTrackFeature(BodyPosition());
  if (!cornerApexReached_ && !(feature && feature->type == TrackFeature::Type::Uphill)) {
    float brake = 4 * progress * progress * Clamp01(RelativeSpeed());
    bikeBody->AddForce(mapForward_ * (brake * enginePower * -2 * SlowdownCornerLengthCompensation()));
  }

  bool control = ControlDown();
  (control ? cornerControlEngaged_ : cornerControlReleased_) = true;
  bool pressedDown = Airborne() && Altitude() > 0.5f;
  if (pressedDown) PressWheelsDown(airControlDownforceMin);

  if (control && !cornerBoostEngaged_)
    cornerTotalDriftDistance_ += travelled * SolveDriftingPoints(GetHighestRelativeWheelExcentricity());

  float line = 0, drift = 0;
  if (cornerBoostEngaged_) {
    line = cornerBoostDriveline_;
  } else if ((control || pressedDown) && cornerBoostable_) {
    line = -0.5f * wheelbase_ * std::cos(peakCornerDrift * kRadians) + 1.5f;
    drift = peakCornerDrift;
  }
  float rawLine = side * line, rawDrift = side * drift, factor = 1;
  bool filled = cornerApexReached_ && cornerTotalDriftDistance_ >= activeCornerTrigger_->boostFillDistance;
  if (control && filled && !cornerBoostEngaged_ && cornerBoostable_ && cornerControlReleased_) {
    cornerBoostDriveline_ = rawLine;
    EvaluateCornerBoost();
  }
  if (cornerBoostEngaged_) {
    if (progress < 0.7f) {
      rawLine = cornerBoostDriveline_;
      rawDrift = side * cornerDriftCurve.Evaluate(Clamp01(cornerBoostTimer_)) * cornerBoostMultiplier_ *
                 peakCornerDrift;
    } else {
      rawLine = rawDrift = 0;
      factor = (progress - 0.7f) * 10 + 1;
    }
  }
  if (Speed() < MIN_CORNERING_SPEED) {
    rawLine = rawDrift = cornerTotalDriftDistance_ = 0;
    if (!cornerCanceled_) {
      cornerBoostable_ = false;
      cornerCanceled_ = true;
    }
  }
  CalculateSmoothedCornerValues(travelled, rawLine, rawDrift, factor);

  // Held from the entry until a wheel leaves the track: too fast for this corner.
  if (control && !pressedDown && !cornerBoostEngaged_ && !cornerControlReleased_ && IsOffTrack()) {
    cornerPenaltyTimer_ = cornerPenaltyDuration;
    if (cornerBoostable_ && ++cornerOffTicks_ > kOffTrackStepsAllowed) {
      controlFeedback_.triggerCornerPenalty = true;
      cornerBoostable_ = false;
    }
  } else {
    cornerOffTicks_ = 0;
  }
}

void Bike::EvaluateCornerBoost() {
  float overflow = CornerOverflow();
  if (overflow <= 0.4f) return;
  host_->Play(RideSound::BoostSlide);
  cornerBoostMultiplier_ = 0.1f + 0.9f * overflow;
  cornerBoostTimer_ = cornerBoostMultiplier_ * cornerBoostDuration;
  float speed = InverseLerp(minCornerBoostSpeed, maxCornerBoostSpeed, Clamp01(RelativeSpeed()));
  cornerBoostForce_ = cornerBoostMultiplier_ * Lerp(minCornerBoostForce, maxCornerBoostForce, speed);
  cornerBoostEngaged_ = true;
}

void Bike::CornerPenalty() {
  if (cornerPenaltyTimer_ <= 0.01f) return;
  if (RelativeSpeed() <= 0.5f) {
    cornerPenaltyTimer_ = 0;
    return;
  }
  float progress = 1 - Clamp01(cornerPenaltyTimer_ / cornerPenaltyDuration);
  float share = Clamp01(cornerPenaltyCurve.Evaluate(progress));
  bikeBody->AddForce(mapForward_ * -Lerp(cornerPenaltyMin, cornerPenaltyMax, share));
}

void Bike::CalculateSmoothedCornerValues(float travelled, float rawLine, float rawDrift, float factor) {
  if (bikeBody->Velocity().LengthSquared() <= 0.25f || travelled * travelled <= 0.001f) return;
  float share = travelled / CornerOvershootDistance();
  if (IsNothing(rawDrift) && IsNothing(rawLine)) share *= cornerCounterSteerWeight;

  auto approach = [](float value, float target, float step, float reach) {
    if (std::abs(value - target) <= reach) return target;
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
  cornerDriveline_ = cornerDrivelineLinear_ * shape;
  cornerDrift_ = cornerDriftLinear_ * shape;
}

}  // namespace game
