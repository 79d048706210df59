#include "game/race/control_feedback.h"

#include "engine/core/time.h"
#include "game/foundation/flags.h"
#include "game/foundation/localization_helper.h"
#include "game/race/bike/bike.h"
#include "game/race/feedback_root.h"
#include "game/race/game_session.h"
#include "game/race/race_hooks.h"
#include "game/race/session_score.h"

namespace game {
namespace {

constexpr int kMaxStars = 3;
constexpr float kPerfect = 0.85f;  // of a landing boost

std::string Say(std::string_view key) {
  std::string text = LocalizationHelper::Find(key);
  for (std::string_view tag : {"<nobr>", "</nobr>"})
    for (size_t at; (at = text.find(tag)) != std::string::npos;) text.erase(at, tag.size());
  return text;
}

// How long a move's message waits for more, and how long it stays afterwards (seconds).
float FadeOutDuration(ControlFeedbackSystem::Move move) {
  using Move = ControlFeedbackSystem::Move;
  return move == Move::Scrub || move == Move::Trick ? 0.05f : 0.15f;
}

bool InStarArea(ControlFeedbackSystem::Move move) { return move == ControlFeedbackSystem::Move::Drift; }
int IdOf(ControlFeedbackSystem::Move move) { return static_cast<int>(move); }
bool HasAllStars(float fill) { return std::isfinite(fill) && fill >= 1; }

float ScrubFill(float progress, float failLimit) {
  return progress > failLimit ? 1.1f * Clamp01((progress - failLimit) / (1 - failLimit)) : 0;
}

}  // namespace

void ControlFeedbackSystem::Initialize() {
  lastUpdateData_ = {};
  effects_ = {};
  selectedTrickName_ = "NULL";
}

void ControlFeedbackSystem::SetSelectedTrickName() {
  const TrickDefinition* trick = GameSession::SelectedTrick();
  selectedTrickName_ = trick ? trick->LocalizedName() : "NULL";
}

void ControlFeedbackSystem::Update(Bike& bike, const BikeHost& rules) {
  const BikeMoments moments = bike.Moments();
  bike.trailEffectTriggered = false;
  UpdateData now;
  now.bike_x = bike.BodyPosition().x;
  // A little hop is no flight yet; once flying, only the ground ends it.
  now.airborne = lastUpdateData_.airborne ? bike.frontWheel->airborne && bike.rearWheel->airborne
                                          : bike.frontWheel->altitude > 1 && bike.rearWheel->altitude > 1;
  now.airControlApplied = now.airborne && !bike.ScrubEngaged() && bike.ControlDown();
  now.inCorner = bike.InCorner();
  now.cornerBoostEngaged = bike.CornerBoostEngaged();
  now.cornerOverflow = bike.CornerOverflow();
  now.overshotCorner = now.inCorner && moments.cornerPenalty;
  now.triggeredLandingBoost = moments.landingBoost || moments.trickBoost;
  now.triggeredScrub = moments.scrub;
  now.triggeredCornerPenalty = moments.cornerPenalty;
  now.triggeredTrick = moments.trickLaunch;

  if (now.triggeredLandingBoost) {
    TickScrub(0, bike.GetScrubHardFailProgress(), true);
    TickTrick(0, true);
  } else {
    float scrub = bike.GetScrubProgress(), trick = bike.GetTrickProgress();
    if (moments.scrub) lastScrubPerfect_ = false;
    if (moments.trickLaunch) lastTrickPerfect_ = false;
    TickScrub(scrub, bike.GetScrubHardFailProgress(), false);
    TickTrick(trick, false);
    lastScrubPerfect_ |= HasAllStars(ScrubFill(scrub, bike.GetScrubHardFailProgress()));
    lastTrickPerfect_ |= HasAllStars(trick * 1.1f);
  }
  if (rules.AllowBigAir()) {
    bool counts = bike.Airborne() && !bike.SpecialMoveInFlight() && !now.triggeredLandingBoost;
    TickBigAir(counts ? bike.JumpTime() : 0, moments.landingBoost);
  }

  bool trails = Flags::IsFlagEnabled(Flags::FeedbackParticles);
  if (!bike.InCorner() || moments.cornerPenalty || bike.CornerCanceled()) {
    TickDrift(0, bike.CornerCanceled());
  } else {
    float& best = bike.CornerMaxDrift();
    bool drifting = bike.CornerBoostable() && bike.CornerControlEngaged() && !bike.CornerBoostEngaged();
    if (drifting) best = std::max(best, now.cornerOverflow);
    TickDrift(drifting ? Clamp01(best) : 0, false);
    if (trails && !drifting && bike.CornerBoostEngaged() && bike.CornerProgress() >= 0.95f &&
        HasAllStars(best * 1.025f) && Time::now >= nextCornerTrail_) {
      bike.trailEffectTriggered = true;
      nextCornerTrail_ = Time::now + 2;
    }
  }

  if (moments.landingBoost) OnLandingBoost(bike.GetLandingBoostForce());
  if (moments.cornerPenalty) OnCornerOvershoot();
  if (moments.trickBoost) OnTrickLanding();
  if (trails && now.triggeredLandingBoost) {
    bike.trailEffectTriggered = moments.trickBoost   ? lastTrickPerfect_
                                : moments.scrubBoost ? lastScrubPerfect_
                                                     : bike.GetLandingBoostForce() > kPerfect;
  }
  lastUpdateData_ = now;
  bike.ClearMoments();
}

// --- gauges

void ControlFeedbackSystem::TickDrift(float driftProgress, bool canceled) {
  if (!enabled) return;
  if (driftProgress > 0.01f) {
    TickEffect(Move::Drift, Say("INGAME_MESSAGE_DRIFT"), driftProgress * 1.025f);
  } else {
    FadeOutEffect(Move::Drift, "INGAME_MESSAGE_DRIFT", canceled);
  }
}

void ControlFeedbackSystem::TickScrub(float scrubProgress, float failLimit, bool canceled) {
  if (!enabled) return;
  if (scrubProgress > 0.01f) {
    TickEffect(Move::Scrub, Say("INGAME_MESSAGE_SCRUB"), ScrubFill(scrubProgress, failLimit));
  } else {
    FadeOutEffect(Move::Scrub, "INGAME_MESSAGE_SCRUB", canceled);
  }
}

void ControlFeedbackSystem::TickTrick(float trickProgress, bool canceled) {
  if (!enabled) return;
  if (trickProgress > 0.01f) {
    TickEffect(Move::Trick, selectedTrickName_, trickProgress * 1.1f);
  } else {
    FadeOutEffect(Move::Trick, "", canceled);
  }
}

void ControlFeedbackSystem::TickBigAir(float airTime, bool canceled) {
  if (!enabled) return;
  if (airTime > 2 && airTime < 5.5f) {
    TickEffect(Move::BigAir, Say("INGAME_MESSAGE_BIG_AIR"), InverseLerp(2.5f, 5.2f, airTime));
  } else if (airTime >= 5.5f) {
    FadeOutEffect(Move::BigAir, "", false);
  } else {
    FadeOutEffect(Move::BigAir, "INGAME_MESSAGE_BIG_AIR", canceled);
  }
}

void ControlFeedbackSystem::TickEffect(Move move, const std::string& text, float fill) {
  Effect& effect = Of(move);
  if (!effect.running) {
    effect = {true, text};
    if (SmallMessage* message = FeedbackRoot::Find(InStarArea(move), IdOf(move))) {
      message->SetStars(0, false);
    } else {
      FeedbackRoot::Create(InStarArea(move), IdOf(move), text);
    }
    return;
  }
  effect.timer = 0;
  if (fill <= 0) return;
  effect.starsEarned = static_cast<int>(fill * kMaxStars);
  SmallMessage* message = FeedbackRoot::Find(InStarArea(move), IdOf(move));
  if (!message) message = FeedbackRoot::Create(InStarArea(move), IdOf(move), effect.text);
  if (message) message->SetStars(std::min(effect.starsEarned, kMaxStars), effect.starsEarned < kMaxStars);
}

void ControlFeedbackSystem::FadeOutEffect(Move move, const std::string& textKey, bool instant) {
  Effect& effect = Of(move);
  if (!effect.running) return;
  SmallMessage* message = FeedbackRoot::Find(InStarArea(move), IdOf(move));
  int stars = std::min(effect.starsEarned, kMaxStars);
  if (!instant && effect.timer < FadeOutDuration(move)) {
    effect.timer += Time::fixedStep;
    if (message && stars > 0) message->SetStars(stars, stars < kMaxStars);
    return;
  }
  if (message) message->Hide(instant ? 0 : InStarArea(move) ? 0.1f : 0.3f);
  if (stars > 0) {
    bool praise = stars == kMaxStars && (!textKey.empty() || move == Move::Trick);
    FeedbackRoot::ShowLargeMessage(true, praise ? Say("INGAME_MESSAGE_PERFECT") : "", effect.text, stars);
    Reward(move, stars);
  }
  effect = {};
}

void ControlFeedbackSystem::Reward(Move move, int stars) {
  bool perfect = stars == kMaxStars;
  switch (move) {
    case Move::Trick:
      SessionScore::AddTrick();
      if (perfect) SessionScore::AddPerfectTrick();
      break;
    case Move::Scrub:
      RaceHooks::tutorial.starsEarned(RaceTutorial::Move::Scrub, stars);
      SessionScore::AddScrub();
      if (perfect) SessionScore::AddPerfectScrub();
      break;
    case Move::Drift:
      RaceHooks::tutorial.starsEarned(RaceTutorial::Move::Drift, stars);
      SessionScore::AddSpeedBoost();
      if (perfect) SessionScore::AddPerfectDrift();
      break;
    default:
      break;
  }
  SessionScore::AddStars(stars);
}

void ControlFeedbackSystem::CancelEffect(Move move) {
  if (!Of(move).running) return;
  if (SmallMessage* message = FeedbackRoot::Find(InStarArea(move), IdOf(move))) message->Hide(0.3f);
  Of(move) = {};
}

// --- events

void ControlFeedbackSystem::OnLandingBoost(float boostForce) {
  if (!enabled) return;
  int stars = boostForce < 0.6f ? 1 : boostForce <= kPerfect ? 2 : 3;
  const char* praise[] = {"INGAME_MESSAGE_OK", "INGAME_MESSAGE_NICE", "INGAME_MESSAGE_PERFECT"};
  FeedbackRoot::ShowLargeMessage(true, Say(praise[stars - 1]), Say("INGAME_MESSAGE_LANDING"), stars);
  RaceHooks::tutorial.starsEarned(RaceTutorial::Move::Landing, stars);
  if (stars == kMaxStars) SessionScore::AddPerfectLanding();
  SessionScore::AddStars(stars);
  SessionScore::AddSpeedBoost();
}

void ControlFeedbackSystem::OnTrickLanding() {
  if (!enabled) return;
  FeedbackRoot::ShowLargeMessage(true, Say("INGAME_MESSAGE_PERFECT"), Say("INGAME_MESSAGE_TRICK"), 3);
  SessionScore::AddStars(3);
}

void ControlFeedbackSystem::OnCornerOvershoot() {
  if (!enabled) return;
  FeedbackRoot::ShowLargeMessage(false, Say("INGAME_MESSAGE_OVERSHOT"), Say("INGAME_MESSAGE_CORNER"), 0);
  CancelEffect(Move::Drift);
}

void ControlFeedbackSystem::OnCrashed() {
  if (enabled) FeedbackRoot::ShowLargeMessage(false, "", Say("INGAME_MESSAGE_CRASHED"), 0);
}

void ControlFeedbackSystem::OnFinish() {
  FeedbackRoot::FinishAnimation();
  for (Move move : {Move::BigAir, Move::Drift, Move::Scrub}) CancelEffect(move);
}

}  // namespace game
