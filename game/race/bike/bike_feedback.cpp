/*
 * Builds one record of the ride per call of UpdateControlFeedback, moves the gauges and reports
 * the boosts and penalties that were left in controlFeedback_. While the bike runs, TickJumpGauges
 * and TickDriftGauge show the current progress; in other states the gauges are emptied. The
 * perfect flags of scrubs and tricks are gathered while a move lasts and read at the boosted
 * landing, where they decide on the trail. The events are cleared last, so that the next call does
 * not tell them again.
 */
#include "game/race/bike/bike.h"
#include "game/race/bike/move_stars.h"

// Once a frame the bike tells how the rider is doing: gauges of running moves, the news that the physics
// steps have left, and whether a move was good enough for a trail.
namespace game {
namespace {

constexpr float kFlightAltitude = 1;    // metres; a little hop is no flight yet
constexpr float kCornerTrailPause = 2;  // seconds

}  // namespace

void Bike::UpdateControlFeedback(RidingFeedback& feedback) {
  const FeedbackEvents& events = controlFeedback_;
  trailEffectTriggered_ = false;
  FeedbackRecord record;
  record.bike_x = BodyPosition().x;
  // Two limits keep the state from flickering: flight begins with both wheels above 1 metre and
  // ends when either wheel is no longer airborne.
  record.airborne = feedbackAirborne_ =
      feedbackAirborne_ ? frontWheel->airborne && rearWheel->airborne
                        : frontWheel->altitude > kFlightAltitude && rearWheel->altitude > kFlightAltitude;
  record.airControlApplied = record.airborne && !ScrubEngaged() && ControlDown();
  record.inCorner = InCorner();
  record.cornerBoostEngaged = corner_.cornerBoostEngaged;
  record.cornerOverflow = CornerOverflow();
  record.overshotCorner = record.inCorner && events.triggerCornerPenalty;
  record.triggeredLandingBoost = events.triggerLandingBoost || events.triggerTrickBoost;
  record.triggeredScrub = events.triggerScrub;
  record.triggeredCornerPenalty = events.triggerCornerPenalty;
  record.triggeredTrick = events.triggerTrickLaunch;

  if (state_ == State::Running) {
    TickJumpGauges(feedback, record.triggeredLandingBoost);
    TickDriftGauge(feedback, record);
  } else {
    EmptyGauges(feedback);
  }

  if (events.triggerLandingBoost) feedback.OnLandingBoost(GetLandingBoostForce());
  if (events.triggerCornerPenalty) feedback.OnCornerOvershoot();
  if (events.triggerTrickBoost) feedback.OnTrickLanding();
  if (record.triggeredLandingBoost && feedback.IsFeedbackEnabled()) {
    // The landing is judged as a trick first, then as a scrub, and otherwise by its own force,
    // which must earn three stars.
    bool perfect = events.triggerTrickBoost   ? wasLastTrickPerfect_
                   : events.triggerScrubBoost ? wasLastScrubPerfect_
                                              : MoveStars::OfLanding(GetLandingBoostForce()) == 3;
    if (perfect) TriggerFeedbackParticleEffect();
  }
  feedback.Store(record);
  controlFeedback_ = {};
}

// A crash or the finish freezes the timers of running moves; they must not be shown for ever.
void Bike::EmptyGauges(RidingFeedback& feedback) const {
  feedback.TickScrub(0, GetScrubHardFailProgress(), false);
  feedback.TickTrick(0, false);
  feedback.TickBigAir(0, false);
  feedback.TickDrift(0, false);
}

void Bike::TickJumpGauges(RidingFeedback& feedback, bool boosted) {
  feedback.TickScrub(boosted ? 0 : GetScrubProgress(), GetScrubHardFailProgress(), boosted);
  feedback.TickTrick(boosted ? 0 : GetTrickProgress(), boosted);
  if (!boosted) {
    // Progress falls back to 0 when a move's timer runs out, so a perfect result is latched here;
    // OnEnterScrub and OnEnterTrick clear it. On a boosted frame the flags stay as the move left
    // them.
    wasLastScrubPerfect_ |= WasScrubPerfect();
    wasLastTrickPerfect_ |= WasTrickPerfect();
  }
  if (!host_->AllowBigAir()) return;
  bool counts = !boosted && Airborne() && !SpecialMoveInFlight();
  feedback.TickBigAir(counts ? airTime_ : 0, controlFeedback_.triggerLandingBoost);
}

void Bike::TickDriftGauge(RidingFeedback& feedback, const FeedbackRecord& record) {
  if (!record.inCorner || record.triggeredCornerPenalty || cornerCanceled_) {
    feedback.TickDrift(0, cornerCanceled_);
    return;
  }
  bool drifting = corner_.cornerBoostable && corner_.cornerControlEngaged && !corner_.cornerBoostEngaged;
  feedback.TickDrift(drifting ? GetCornerFillAmount(record) : 0, false);
  // This condition can hold for several frames, and the pause keeps it from starting a trail in
  // each of them.
  if (corner_.cornerBoostEngaged && corner_.cornerProgress >= 0.95f && feedback.IsFeedbackEnabled() &&
      WasPowerSlidePerfect(record))
    TriggerFeedbackParticleEffect(kCornerTrailPause);
}

bool Bike::WasScrubPerfect(std::optional<float> overrideFill) const {
  float progress = overrideFill.value_or(GetScrubProgress());
  return IsStarAmountMaxed(MoveStars::FillOfScrub(progress, GetScrubHardFailProgress()));
}

bool Bike::WasTrickPerfect(std::optional<float> overrideFill) const {
  return IsStarAmountMaxed(MoveStars::FillOfTrick(overrideFill.value_or(GetTrickProgress())));
}

bool Bike::WasPowerSlidePerfect(const FeedbackRecord& updateData) {
  return IsStarAmountMaxed(MoveStars::FillOfDrift(GetCornerFillAmount(updateData)));
}

float Bike::GetCornerFillAmount(const FeedbackRecord& updateData) {
  // The largest overflow so far is kept, so the gauge does not sink when the drift eases: 0.4
  // followed by 0.3 still gives 0.4. Asking for the amount therefore also changes corner_.
  corner_.cornerMaxDrift = std::max(corner_.cornerMaxDrift, updateData.cornerOverflow);
  return Clamp01(corner_.cornerMaxDrift);
}

void Bike::TriggerFeedbackParticleEffect(float timeout) {
  // A call during a pause starts no trail and does not lengthen the pause.
  if (IsParticleEffectTimeoutOn()) return;
  TriggerFeedbackParticleEffect();
  particleTimeoutEnd_ = Time::now + timeout;
}

}  // namespace game
