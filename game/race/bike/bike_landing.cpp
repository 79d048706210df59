/*
 * Judges a touch-down and applies what follows from it. Land asks IsHighFlight whether the flight
 * counts, lets EvaluateHighLanding crash, boost or punish, and only then clears the move and
 * flight state, because that judgement reads it. The outcome is left in timers, from which
 * LandingEffects pushes or slows the bike, while events in controlFeedback_ carry the news.
 */
#include "engine/core/routine.h"
#include "engine/physics/joints.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_wheel.h"

// Landings: a boost in the landing zone, a penalty elsewhere, a crash with a move still running.
namespace game {
namespace {

// Keeps the flag up until the frame ends, then lowers it; Land raises it just before starting
// this.
Routine ForgetLanding(Component&, bool* landed) {
  co_await EndOfFrame();
  *landed = false;
}

}  // namespace

void Bike::OnWheelLand() { jumpApexReached_ = airPositionCorrected_ = false; }

bool Bike::IsHighFlight() const {
  return airTime_ > MIN_AIRTIME_FOR_FORCED_LANDING_EFFECT ||
         (airTime_ > MIN_AIRTIME_FOR_LANDING_EFFECT && jumpMaxAltitude_ > MIN_JUMP_HEIGHT_FOR_LANDING_EFFECT);
}

void Bike::Land() {
  bool high = IsHighFlight();
  if (high) {
    EvaluateHighLanding();
    if (bikeBody->Velocity().Length() > 10) host_->ShakeCamera();
  }
  // CancelScrub forgets the zone, and Scrub drops a waiting gesture that has no zone. A gesture
  // made before the touch-down but not yet used therefore gets its zone back.
  Ref<ScrubTrigger> zone = activeScrubTrigger_;
  bool gestureWaits = bufferedScrubGesture_ && !scrubActivated_;
  CancelScrub();
  if (gestureWaits) activeScrubTrigger_ = zone;
  trickActivated_ = false;
  controlAirTimer_ = jumpMaxAltitude_ = airTime_ = 0;
  landed_ = true;
  host_->OnLanded(impactSpeed_, high);
  host_->SetControlHint(ControlHint::Normal);
  ForgetLanding(*this, &landed_);
}

void Bike::EvaluateHighLanding() {
  const TrackFeature* feature = TrackRoot::FindTrackFeature(BodyPosition());
  // The bike came down in the middle of a scrub: with 0.4 of 1 second left the progress is 0.6,
  // which is a crash if the limit is higher.
  if (GetScrubProgress() < scrubHardFailProgress && scrubTimer_ > 0.01f) {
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
    // A feature that is already in this list neither pays nor punishes again.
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
        controlFeedback_.triggerTrickBoost = true;
        trickBoostTimer_ = trickBoostDuration;
        return;
      }
      landingBoostForce_ = Lerp(minLandingBoost, maxLandingBoost, Clamp01(landingAimCurve.Evaluate(place)));
      landingBoostTimer_ = landingBoostDuration;
      controlFeedback_.triggerLandingBoost = true;
      if (scrubActivated_) controlFeedback_.triggerScrubBoost = true;
      return;
    }
  }
  PunishLanding();
}

void Bike::PunishLanding() {
  landingBoostTimer_ = landingBoostForce_ = 0;
  landingPenaltyTimer_ = landingPenaltyDuration;
}

float Bike::GetLandingBoostForce() const {
  // Turns the force back into a share: with limits of 100 and 300, a force of 200 gives 0.5.
  return InverseLerp(minLandingBoost, maxLandingBoost, landingBoostForce_);
}

void Bike::LandingEffects() {
  if (landingPenaltyTimer_ > 0.01f) {
    float share = Clamp01(landingPenaltyTimer_ / landingPenaltyDuration);
    rearWheel->Body().AddForce(mapForward_ * (-landingPenaltyForce * EngineOutput() * share));
    frontWheel->Joint().SetMotor(false);
    rearWheel->Joint().SetMotor(false);
  } else if (landingBoostTimer_ > 0.01f) {
    BoostAlgorithm(landingBoostCurve, landingBoostTimer_, landingBoostDuration, landingBoostForce_);
    host_->KickFieldOfView(landingBoostForce_ / 400);
  }
}

void Bike::BoostAlgorithm(const Curve& curve, float timer, float duration, float force) {
  // The timer counts down, so the curve is read forwards: with 0.25 of 1 second left it is read at
  // 0.75.
  float share = curve.Evaluate(1 - Clamp01(timer / duration));
  if (rearWheel->airborne) {
    rearWheel->Joint().SetMotor(false);
  } else if (Speed() < 1.4f * maxSpeed) {
    bikeBody->AddForce(mapForward_ * (force * EngineOutput() * share));
  }
  frontWheel->Joint().SetMotor(false);
}

}  // namespace game
