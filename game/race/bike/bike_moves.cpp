#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_wheel.h"
#include "game/race/track/riding_triggers.h"

// Scrubs and tricks: let go and press again within half a second, close to the lip of a marked jump.
namespace game {

// A throttle that the track holds is no press: with it, letting go alone would begin a move.
bool Bike::IsSpecialMoveGesture() const {
  return FingerDown() &&
         host_->TimeSinceLastTouchUp() < TAP_AND_HOLD_SENSITIVITY + host_->SlowMotionDuration();
}

bool Bike::CanStartMove() const {
  constexpr float kLow = 0.3f;  // metres
  // Who is this low after so long, or on the way down, is about to land, and a move could only crash. Its
  // gesture waits for the touch-down.
  if (airTime_ > MIN_AIRTIME_FOR_LANDING_EFFECT || (jumpApexReached_ && jumpMaxAltitude_ > kLow))
    return false;
  return rearWheel->altitude < kLow && frontWheel->altitude < 0.7f &&
         RelativeSpeed() >= minScrubRelativeSpeed;
}

bool Bike::CanScrub() const { return activeScrubTrigger_ && !scrubActivated_ && CanStartMove(); }

bool Bike::CanDoTrick() const {
  return host_->AllowTricks() && activeTrickTrigger_ && !trickActivated_ && trickSelected_ && CanStartMove();
}

void Bike::CancelScrub() {
  activeScrubTrigger_ = nullptr;
  scrubActivated_ = false;
  scrubTimer_ = scrubDuration_ = 0;
}

float Bike::GetScrubProgress() const {
  return scrubTimer_ > 0.01f ? 1 - Clamp01(scrubTimer_ / scrubDuration_) : 0;
}

float Bike::GetTrickProgress() const {
  if (trickPerformTimer_ <= 0.01f) return 0;
  return 1 - Clamp01(trickPerformTimer_ / (trickSelected_ ? trick_.duration : 1));
}

void Bike::OnEnterScrub(ScrubTrigger& trigger) {
  activeScrubTrigger_ = trigger;
  scrubActivated_ = wasLastScrubPerfect_ = false;
}

void Bike::OnEnterTrick(TrickTrigger& trigger) {
  activeTrickTrigger_ = trigger;
  trickActivated_ = wasLastTrickPerfect_ = false;
}

void Bike::Scrub() {
  if (!ScrubEngaged()) {
    if (!host_->AllowScrub()) return;
    // Made too early, the gesture waits for the lip.
    if (activeScrubTrigger_ && IsSpecialMoveGesture()) bufferedScrubGesture_ = true;
    if (!activeScrubTrigger_) bufferedScrubGesture_ = false;
    if (!bufferedScrubGesture_ || !CanScrub()) return;
    bufferedScrubGesture_ = false;
    BeginScrub();
  }
  scrubTimer_ -= Time::fixedStep;
  if (scrubTimer_ <= 0) {
    scrubTimer_ = scrubDuration_ = 0;
    return;
  }
  if (Airborne()) {
    bikeBody->AddForce({scrubBoostForce, -scrubDownforce, 0});
    bikeBody->AddTorque({0, 0, -2 * bodyTorqueAirFree});
  } else {
    bikeBody->AddForce(mapForward_ * scrubBoostForce);
  }
  bikeBody->AddForce({0, -scrubDownforce, 0});
}

void Bike::BeginScrub() {
  float range = maxScrubRelativeSpeed - minScrubRelativeSpeed;
  float speed = range > 0 ? (RelativeSpeed() - minScrubRelativeSpeed) / range : 0;
  scrubAmplitude_ = Clamp01(scrubFromSpeed.Evaluate(speed));
  scrubDuration_ = scrubTimer_ = Lerp(minScrubDuration, maxScrubDuration, scrubAmplitude_);
  controlFeedback_.triggerScrub = scrubActivated_ = true;
  host_->Play(RideSound::BoostJump);
}

void Bike::Trick() {
  if (trickBoostTimer_ > 0) {
    BoostAlgorithm(trickBoostCurve, trickBoostTimer_, trickBoostDuration, trickBoostForce_);
    host_->KickFieldOfView(trickBoostForce_ / 600);
  }
  if (!TrickEngaged()) {
    if (!host_->AllowTricks()) return;
    if (activeTrickTrigger_ && IsSpecialMoveGesture()) bufferedTrickGesture_ = true;
    if (!activeTrickTrigger_) bufferedTrickGesture_ = false;
    if (!bufferedTrickGesture_ || !CanDoTrick()) return;
    bufferedTrickGesture_ = false;
    BeginTrick();
  }
  trickPerformTimer_ -= Time::fixedStep;
  if (trickPerformTimer_ <= 0) {
    trickPerformTimer_ = 0;
    trickAnimationRequest_ = 0;
  }
}

void Bike::BeginTrick() {
  trickActivated_ = controlFeedback_.triggerTrickLaunch = true;
  trickPerformTimer_ = trick_.duration;
  trickAnimationRequest_ = trick_.animationIndex;
  trickBoostForce_ = trick_.tier == 3   ? trickBoostForce_Tier3
                     : trick_.tier == 2 ? trickBoostForce_Tier2
                     : trick_.tier == 1 ? trickBoostForce_Tier1
                                        : 0;
  host_->Play(RideSound::BoostTrick);
}

}  // namespace game
