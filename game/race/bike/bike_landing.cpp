#include "engine/core/routine.h"
#include "engine/physics/joints.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_wheel.h"

// Landings: a boost in the landing zone, a penalty elsewhere, a crash with a move still running.
namespace game {
namespace {

Routine ForgetLanding(Component&, bool* landed) {
  co_await EndOfFrame();
  *landed = false;
}

}  // namespace

void Bike::OnWheelLand() { jumpApexReached_ = airPositionCorrected_ = false; }

void Bike::Land() {
  bool high = airTime_ > 0.5f || (airTime_ > 0.25f && jumpMaxAltitude_ > 0.5f);
  if (high) {
    EvaluateHighLanding();
    if (bikeBody->Velocity().Length() > 10) host_->ShakeCamera();
  }
  activeScrubTrigger_ = nullptr;
  scrubActivated_ = trickActivated_ = false;
  scrubTimer_ = scrubDuration_ = controlAirTimer_ = jumpMaxAltitude_ = airTime_ = 0;
  landed_ = true;
  host_->OnLanded(std::abs(bikeBody->Velocity().y), high);
  host_->SetControlHint(ControlHint::Normal);
  ForgetLanding(*this, &landed_);
}

void Bike::EvaluateHighLanding() {
  const TrackFeature* feature = TrackRoot::FindTrackFeature(BodyPosition());
  if (GetScrubProgress() < tuning.scrubHardFailProgress && scrubTimer_ > 0.01f) {
    Kill(false);
    return;
  }
  if (trickPerformTimer_ > 0.01f) {
    Kill(false);
    return;
  }
  if (!feature) {
    PunishLanding();
  } else if (std::find(landedFeatures_.begin(), landedFeatures_.end(), feature) == landedFeatures_.end()) {
    landedFeatures_.push_back(feature);
    LandOnFeature(*feature);
  }
}

void Bike::LandOnFeature(const TrackFeature& landing) {
  if (landing.type == TrackFeature::Type::Downhill) {
    if (!host_->AllowLandingBoost()) return;
    float place = TrackRoot::RelativePositionOnFeature(BodyPosition(), landing);
    if (jumpMaxAltitude_ > 1 && place >= 0.01f && place <= 0.99f) {
      host_->Play(RideSound::BoostLand);
      if (trickActivated_) {  // pays instead of the landing
        moments_.trickBoost = true;
        trickBoostTimer_ = tuning.trickBoostDuration;
        return;
      }
      landingBoostForce_ = Lerp(tuning.minLandingBoost, tuning.maxLandingBoost,
                                Clamp01(tuning.landingAimCurve.Evaluate(place)));
      landingBoostTimer_ = tuning.landingBoostDuration;
      moments_.landingBoost = true;
      if (scrubActivated_) moments_.scrubBoost = true;
      return;
    }
  }
  PunishLanding();
}

void Bike::PunishLanding() {
  landingBoostTimer_ = landingBoostForce_ = 0;
  landingPenaltyTimer_ = tuning.landingPenaltyDuration;
}

float Bike::GetLandingBoostForce() const {
  return InverseLerp(tuning.minLandingBoost, tuning.maxLandingBoost, landingBoostForce_);
}

void Bike::LandingEffects() {
  if (landingPenaltyTimer_ > 0.01f) {
    float share = Clamp01(landingPenaltyTimer_ / tuning.landingPenaltyDuration);
    rearWheel->Body().AddForce(mapForward_ * (-tuning.landingPenaltyForce * EngineOutput() * share));
    frontWheel->Joint().SetMotor(false);
    rearWheel->Joint().SetMotor(false);
  } else if (landingBoostTimer_ > 0.01f) {
    BoostAlgorithm(tuning.landingBoostCurve, landingBoostTimer_, tuning.landingBoostDuration,
                   landingBoostForce_);
    host_->KickFieldOfView(landingBoostForce_ / 400);
  }
}

void Bike::BoostAlgorithm(const Curve& curve, float timer, float duration, float force) {
  float share = curve.Evaluate(1 - Clamp01(timer / duration));
  if (rearWheel->airborne) {
    rearWheel->Joint().SetMotor(false);
  } else if (Speed() < 1.4f * tuning.maxSpeed) {
    bikeBody->AddForce(mapForward_ * (force * EngineOutput() * share));
  }
  frontWheel->Joint().SetMotor(false);
}

}  // namespace game
