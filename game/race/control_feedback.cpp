/*
 * Turns the progress of a move into a small message with up to three stars, and its end into a
 * large message and score. The Tick methods must go on being called at zero progress, because
 * FadeOutEffect counts its waiting time in those calls before it pays out and clears the move. A
 * move has one running effect at a time, while landings, overshoots and crashes show their message
 * at once.
 */
#include "game/race/control_feedback.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/foundation/localization_helper.h"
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
  // Each tag is searched for again until none is left, so a text with several of them loses them
  // all.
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

float ScrubFill(float progress, float failLimit) {
  // Progress up to the limit earns nothing. With a limit of 0.4, progress of 0.7 gives 1.1 * 0.3 /
  // 0.6 = 0.55, which is one star.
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

// --- gauges

void ControlFeedbackSystem::TickDrift(float driftProgress, bool canceled) {
  if (!enabled) return;
  if (driftProgress > 0.01f) {
    // Scaled up a little so the third star comes just before the end: at 0.98 the fill is 1.0045.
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
  // Between 2 and 2.5 seconds the message is up but earns no star, as the fill is not yet above
  // zero. At 3.85 seconds the fill is 0.5, and from 5.2 on all three stars are earned.
  if (airTime > 2 && airTime < 5.5f) {
    TickEffect(Move::BigAir, Say("INGAME_MESSAGE_BIG_AIR"), InverseLerp(2.5f, 5.2f, airTime));
  } else if (airTime >= 5.5f) {
    // The empty key keeps the word of praise away even with three stars. Later calls in the same
    // jump find no running effect and do nothing.
    FadeOutEffect(Move::BigAir, "", false);
  } else {
    FadeOutEffect(Move::BigAir, "INGAME_MESSAGE_BIG_AIR", canceled);
  }
}

void ControlFeedbackSystem::TickEffect(Move move, const std::string& text, float fill) {
  Effect& effect = Of(move);
  // The first call only opens the message, with no stars; the fill counts from the second one on.
  // The text is kept here, so a new text during the move changes nothing.
  if (!effect.running) {
    effect = {true, text};
    if (SmallMessage* message = FeedbackRoot::Find(InStarArea(move), IdOf(move))) {
      message->SetStars(0, false);
    } else {
      FeedbackRoot::Create(InStarArea(move), IdOf(move), text);
    }
    return;
  }
  // A move that picks up again during the wait goes on as the same one, with its full waiting time
  // restored.
  effect.timer = 0;
  if (fill <= 0) return;
  // Rounds down: a fill of 0.7 gives 2.1 and so two stars. The count follows the fill and may fall
  // again, and a fill above 1 is capped only where it is used.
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
  // An ended move waits here for its time to pass, while a canceled one skips the wait. Time is
  // added in fixed steps, so this counts right when called once per fixed step.
  if (!instant && effect.timer < FadeOutDuration(move)) {
    effect.timer += Time::fixedStep;
    if (message && stars > 0) message->SetStars(stars, stars < kMaxStars);
    return;
  }
  if (message) message->Hide(instant ? 0 : InStarArea(move) ? 0.1f : 0.3f);
  if (stars > 0) {
    // A trick passes an empty key and still gets its praise, hence the extra test.
    bool praise = stars == kMaxStars && (!textKey.empty() || move == Move::Trick);
    FeedbackRoot::ShowLargeMessage(true, praise ? Say("INGAME_MESSAGE_PERFECT") : "", effect.text, stars);
    Reward(move, stars);
  }
  // Cleared last, since the text and stars are needed above. It also makes sure that a move is
  // paid only once.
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
    // Big air has no counter of its own here and adds only its stars.
    default:
      break;
  }
  SessionScore::AddStars(stars);
}

// Drops the move without a reward: its stars are lost and only the small message fades.
void ControlFeedbackSystem::CancelEffect(Move move) {
  if (!Of(move).running) return;
  if (SmallMessage* message = FeedbackRoot::Find(InStarArea(move), IdOf(move))) message->Hide(0.3f);
  Of(move) = {};
}

// --- events

void ControlFeedbackSystem::OnLandingBoost(float boostForce) {
  if (!enabled) return;
  // A force of 0.6 and one of exactly 0.85 both give two stars; three need more than 0.85.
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
  // Only stars are added here; the count of tricks goes up in Reward.
  SessionScore::AddStars(3);
}

void ControlFeedbackSystem::OnCornerOvershoot() {
  if (!enabled) return;
  FeedbackRoot::ShowLargeMessage(false, Say("INGAME_MESSAGE_OVERSHOT"), Say("INGAME_MESSAGE_CORNER"), 0);
  // A drift that ends in an overshoot must not pay, so it is canceled before its wait can run out.
  CancelEffect(Move::Drift);
}

void ControlFeedbackSystem::OnCrashed() {
  if (enabled) FeedbackRoot::ShowLargeMessage(false, "", Say("INGAME_MESSAGE_CRASHED"), 0);
}

void ControlFeedbackSystem::OnFinish() {
  FeedbackRoot::FinishAnimation();
  // Tricks are not in this list, so one still running keeps its effect and can be rewarded by
  // later ticks.
  for (Move move : {Move::BigAir, Move::Drift, Move::Scrub}) CancelEffect(move);
}

}  // namespace game
