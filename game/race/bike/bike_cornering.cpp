#include "engine/math/numbers.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_wheel.h"

// Corners. The simulated bike never leaves its plane; a second layer, seen from above, works out how far it
// drifts outwards (the drive line, metres) and how much it turns against the track (the drift, degrees). Both
// are signed like the corner: positive in left-hand ones.
namespace game {
namespace {

constexpr float kReferenceWidth = 3;  // metres
constexpr float kMinimumSpeed = 25;   // km/h
constexpr float kApex = 0.4f;         // progress from which a boost may start
constexpr int kOffTrackStepsAllowed = 8;

bool IsNothing(float value) { return std::abs(value) < 1e-37f; }

}  // namespace

float Bike::CurrentTrackWidth() const { return TrackRoot::GetTrackWidth(BodyPosition()); }

Bike::Lateral Bike::WheelsRelativeToTrack() const {
  float half = std::abs(std::sin(cornerDrift_ * kRadians)) * wheelbase_ / 2;
  return {cornerDriveline_ - half, cornerDriveline_ + half};
}

float Bike::HighestRelativeWheelExcentricity() const {
  Lateral wheels = WheelsRelativeToTrack();
  return 2 * std::max(std::abs(wheels.smaller), std::abs(wheels.larger)) / kReferenceWidth;
}

float Bike::CornerOverflow() const {
  Lateral wheels = WheelsRelativeToTrack();
  float half = CurrentTrackWidth() * 0.5f;
  if (half < 0.01f) return 0;
  return Clamp01(std::max(std::abs(wheels.smaller), std::abs(wheels.larger)) * 1.3f / half);
}

float Bike::RelativeWheelPos() const {
  float half = CurrentTrackWidth() * 0.5f;
  if (half < 0.01f) return 0;
  Lateral wheels = WheelsRelativeToTrack();
  return std::max(Clamp01(std::abs(wheels.smaller) / half), Clamp01(std::abs(wheels.larger) / half));
}

bool Bike::IsOffTrack() const {
  return host_->AllowCornering() && InCorner() && HighestRelativeWheelExcentricity() >= 1;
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
    BoostAlgorithm(tuning.cornerBoostCurve, cornerBoostTimer_, tuning.cornerBoostDuration, cornerBoostForce_);
    host_->KickFieldOfView(std::max(cornerBoostForce_ / 220, 0.2f));
  }
  if (!cornerBoostEngaged_) CornerPenalty();

  float travelled = Distance(BodyPosition(), cornerDriftLastPosition_);
  cornerDriftLastPosition_ = BodyPosition();
  if (!InCorner()) {
    cornerCanceled_ = false;
    cornerOffTicks_ = 0;
    SmoothCorner(travelled, 0, 0, 4);
    return;
  }
  float lean, progress;
  if (!activeCornerTrigger_->UpdateLeaning(BodyPosition().x, lean, progress)) {
    LeaveCorner();
    SmoothCorner(travelled, 0, 0, 4);
    return;
  }
  float side = activeCornerTrigger_->direction == CornerLeaningTrigger::Direction::Leftwards ? 1 : -1;
  cornerApexReached_ = progress >= kApex;
  cornerProgress_ = progress;
  cornerAngle_ = lean;

  const TrackFeature* feature = TrackRoot::FindTrackFeature(BodyPosition());
  if (!cornerApexReached_ && !(feature && feature->type == TrackFeature::Type::Uphill)) {
    float brake = 4 * progress * progress * Clamp01(RelativeSpeed());
    float length = Clamp01(tuning.cornerOvershootDistanceMax * 0.5f / activeCornerTrigger_->endDistance);
    bikeBody->AddForce(mapForward_ * (brake * tuning.enginePower * -2 * length));
  }

  bool control = ControlDown();
  (control ? cornerControlEngaged_ : cornerControlReleased_) = true;
  bool pressedDown = Airborne() && Altitude() > 0.5f;
  if (pressedDown) PressWheelsDown(tuning.airControlDownforceMin);

  if (control && !cornerBoostEngaged_)
    cornerTotalDriftDistance_ +=
        travelled * tuning.cornerPointsCurve.Evaluate(HighestRelativeWheelExcentricity());

  float line = 0, drift = 0;
  if (cornerBoostEngaged_) {
    line = cornerBoostDriveline_;
  } else if ((control || pressedDown) && cornerBoostable_) {
    line = -0.5f * wheelbase_ * std::cos(tuning.peakCornerDrift * kRadians) + 1.5f;
    drift = tuning.peakCornerDrift;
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
      rawDrift = side * tuning.cornerDriftCurve.Evaluate(Clamp01(cornerBoostTimer_)) *
                 cornerBoostMultiplier_ * tuning.peakCornerDrift;
    } else {
      rawLine = rawDrift = 0;
      factor = (progress - 0.7f) * 10 + 1;
    }
  }
  if (Speed() < kMinimumSpeed) {
    rawLine = rawDrift = cornerTotalDriftDistance_ = 0;
    if (!cornerCanceled_) {
      cornerBoostable_ = false;
      cornerCanceled_ = true;
    }
  }
  SmoothCorner(travelled, rawLine, rawDrift, factor);

  // Held from the entry until a wheel leaves the track: too fast for this corner.
  if (control && !pressedDown && !cornerBoostEngaged_ && !cornerControlReleased_ && IsOffTrack()) {
    cornerPenaltyTimer_ = tuning.cornerPenaltyDuration;
    if (cornerBoostable_ && ++cornerOffTicks_ > kOffTrackStepsAllowed) {
      moments_.cornerPenalty = true;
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
  cornerBoostTimer_ = cornerBoostMultiplier_ * tuning.cornerBoostDuration;
  float speed = InverseLerp(tuning.minCornerBoostSpeed, tuning.maxCornerBoostSpeed, Clamp01(RelativeSpeed()));
  cornerBoostForce_ =
      cornerBoostMultiplier_ * Lerp(tuning.minCornerBoostForce, tuning.maxCornerBoostForce, speed);
  cornerBoostEngaged_ = true;
}

void Bike::CornerPenalty() {
  if (cornerPenaltyTimer_ <= 0.01f) return;
  if (RelativeSpeed() <= 0.5f) {
    cornerPenaltyTimer_ = 0;
    return;
  }
  float progress = 1 - Clamp01(cornerPenaltyTimer_ / tuning.cornerPenaltyDuration);
  float share = Clamp01(tuning.cornerPenaltyCurve.Evaluate(progress));
  bikeBody->AddForce(mapForward_ * -Lerp(tuning.cornerPenaltyMin, tuning.cornerPenaltyMax, share));
}

void Bike::SmoothCorner(float travelled, float rawLine, float rawDrift, float factor) {
  if (bikeBody->Velocity().LengthSquared() <= 0.25f || travelled * travelled <= 0.001f) return;
  float overshootDistance = tuning.cornerOvershootDistanceMin;
  if (InCorner())
    overshootDistance = std::clamp(std::abs(activeCornerTrigger_->apexDistance),
                                   tuning.cornerOvershootDistanceMin, tuning.cornerOvershootDistanceMax);
  float share = travelled / overshootDistance;
  if (IsNothing(rawDrift) && IsNothing(rawLine)) share *= tuning.cornerCounterSteerWeight;

  auto approach = [](float value, float target, float step, float reach) {
    if (std::abs(value - target) <= reach) return target;
    if (IsNothing(target)) return MoveTowards(value, 0, step);
    return value + (target > 0 ? step : -step);
  };
  float lineStep = share * factor * kReferenceWidth, driftStep = share * factor * tuning.peakCornerDrift;
  cornerDrivelineLinear_ = approach(cornerDrivelineLinear_, rawLine, lineStep, lineStep * 1.01f);
  cornerDriftLinear_ = approach(cornerDriftLinear_, rawDrift, driftStep, driftStep);
  float shape = 1;
  if (!IsNothing(tuning.peakCornerDrift)) {
    cornerDrivelineLinear_ = std::clamp(cornerDrivelineLinear_, -kReferenceWidth, kReferenceWidth);
    cornerDriftLinear_ = std::clamp(cornerDriftLinear_, -tuning.peakCornerDrift, tuning.peakCornerDrift);
    shape = Clamp01(
        tuning.cornerDriftCurve.Evaluate(Clamp01(std::abs(cornerDriftLinear_) / tuning.peakCornerDrift)));
  }
  cornerDriveline_ = cornerDrivelineLinear_ * shape;
  cornerDrift_ = cornerDriftLinear_ * shape;
}

}  // namespace game
