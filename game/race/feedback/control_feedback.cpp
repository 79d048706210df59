/*
 * Sorts the rider's moves into running gauges and single events. A gauge above its threshold ticks
 * its FeedbackEffect and otherwise asks it to fade out; the effect then pays out its stars by
 * itself. Events show a large message at once and write to SessionScore directly. The texts are
 * static strings filled by Initialize, which must run before the first tick of a race.
 */
#include "game/race/feedback/control_feedback.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/bike/move_stars.h"
#include "game/race/feedback/feedback_effect.h"
#include "game/race/feedback/feedback_root.h"
#include "game/race/game_session.h"
#include "game/race/lesson_calls.h"
#include "game/race/results/session_score.h"
#include "game/ui/localize.h"

namespace game {
namespace {

using Type = FeedbackEffect::Type;

constexpr float kQuickFade = 0.04f, kSlowFade = 0.125f;  // seconds that a move may pause

std::string Say(std::string_view key) {
  return LocalizeFilterNoBreakTag::FilterNoBreakTag(LocalizationHelper::Find(key));
}

// The flag must be the one that the move is ticked with, since drifts are kept apart from the
// other moves and wouldn't be found under false. Tricks are left out here: a crash cancels them
// separately, the finish doesn't.
void CancelMoves() {
  FeedbackEffect::CancelEffect(Type::BigAir, false);
  FeedbackEffect::CancelEffect(Type::Drift, true);
  FeedbackEffect::CancelEffect(Type::Scrub, false);
}

}  // namespace

void ControlFeedbackSystem::Initialize() {
  enabled = true;  // a trigger of the last level may have left it off
  lastUpdateData_ = {};
  // Drops the moves of the previous race without paying their stars.
  FeedbackEffect::Initialize();
  localization_BigAir = Say("INGAME_MESSAGE_BIG_AIR");
  localization_Crashed = Say("INGAME_MESSAGE_CRASHED");
  localization_Corner = Say("INGAME_MESSAGE_CORNER");
  localization_Drift = Say("INGAME_MESSAGE_DRIFT");
  localization_Landing = Say("INGAME_MESSAGE_LANDING");
  localization_Nice = Say("INGAME_MESSAGE_NICE");
  localization_Ok = Say("INGAME_MESSAGE_OK");
  localization_Overshot = Say("INGAME_MESSAGE_OVERSHOT");
  localization_Perfect = Say("INGAME_MESSAGE_PERFECT");
  localization_Scrub = Say("INGAME_MESSAGE_SCRUB");
  localization_Trick = Say("INGAME_MESSAGE_TRICK");
  localization_SelectedTrick = "NULL";
}

void ControlFeedbackSystem::SetSelectedTrickName() {
  const TrickDefinition* trick = GameSession::SelectedTrick();
  localization_SelectedTrick = trick ? trick->LocalizedName() : "NULL";
}

// --- gauges

void ControlFeedbackSystem::TickDrift(float driftProgress, bool canceled) {
  if (!enabled) return;
  // A progress of 0.01 or less counts as a pause. The fade is then requested on each call, which
  // does nothing once the drift has ended.
  if (driftProgress > 0.01f) {
    FeedbackEffect::TickEffect(Type::Drift, localization_Drift, MoveStars::FillOfDrift(driftProgress),
                               kSlowFade, true);
  } else {
    FeedbackEffect::FadeOutEffect(Type::Drift, localization_Drift, canceled, true);
  }
}

void ControlFeedbackSystem::TickScrub(float scrubProgress, float failLimit, bool canceled) {
  if (!enabled) return;
  if (scrubProgress > 0.01f) {
    FeedbackEffect::TickEffect(Type::Scrub, localization_Scrub,
                               MoveStars::FillOfScrub(scrubProgress, failLimit), kQuickFade, false);
  } else {
    FeedbackEffect::FadeOutEffect(Type::Scrub, localization_Scrub, canceled, false);
  }
}

void ControlFeedbackSystem::TickTrick(float trickProgress, bool canceled) {
  if (!enabled) return;
  if (trickProgress > 0.01f) {
    FeedbackEffect::TickEffect(Type::Trick, localization_SelectedTrick, MoveStars::FillOfTrick(trickProgress),
                               kQuickFade, false);
  } else {
    FeedbackEffect::FadeOutEffect(Type::Trick, localization_SelectedTrick, canceled, false);
  }
}

void ControlFeedbackSystem::TickBigAir(float airTime, bool canceled) {
  if (!enabled) return;
  // The message appears above 2 s, but stars only start to fill at 2.5 s. At 3.85 s the fill is
  // 0.5, which gives one star; from about 5.2 s all three are lit.
  if (airTime > 2 && airTime < 5.5f) {
    FeedbackEffect::TickEffect(Type::BigAir, localization_BigAir, InverseLerp(2.5f, 5.2f, airTime), kSlowFade,
                               false);
  } else if (airTime >= 5.5f) {
    // A jump this long is paid out while the bike is still in the air. The empty text keeps it
    // from being called perfect, and the message falls back on the words that the effect began
    // with. Later calls find no effect and do nothing.
    FeedbackEffect::FadeOutEffect(Type::BigAir, "", false, false);
  } else {
    FeedbackEffect::FadeOutEffect(Type::BigAir, localization_BigAir, canceled, false);
  }
}

// --- events

void ControlFeedbackSystem::OnLandingBoost(float boostForce) {
  if (!enabled) return;
  const int stars = MoveStars::OfLanding(boostForce);
  const std::string& praise = stars == 1   ? localization_Ok
                              : stars == 2 ? localization_Nice
                                           : localization_Perfect;
  FeedbackRoot::ShowLargeMessage(true, praise, localization_Landing, stars);
  Upstairs<LessonCalls>().OnStarsEarned_Landing(stars);
  // The perfect landing is counted on top of its stars, while the speed boost counts whatever the
  // stars.
  if (stars == 3) SessionScore::AddPerfectLanding();
  SessionScore::AddStars(stars);
  SessionScore::AddSpeedBoost();
}

void ControlFeedbackSystem::OnTrickLanding() {
  // These three stars are fixed and come on top of those that the trick gauge pays when it ends.
  if (!enabled) return;
  FeedbackRoot::ShowLargeMessage(true, localization_Perfect, localization_Trick, 3);
  SessionScore::AddStars(3);
}

void ControlFeedbackSystem::OnCornerOvershoot() {
  if (!enabled) return;
  FeedbackRoot::ShowLargeMessage(false, localization_Overshot, localization_Corner, 0);
  // The drift's stars so far are lost, not praised.
  FeedbackEffect::CancelEffect(Type::Drift, true);
}

void ControlFeedbackSystem::OnScrubFail() {
  if (enabled) FeedbackEffect::CancelEffect(Type::Scrub, false);
}

void ControlFeedbackSystem::OnCrashed() {
  if (!enabled) return;
  FeedbackRoot::ShowLargeMessage(false, "", localization_Crashed, 0);
  CancelMoves();  // or the wreck would be praised for the jump that caused it
  FeedbackEffect::CancelEffect(Type::Trick, false);
}

void ControlFeedbackSystem::OnFinish() {
  // Runs even while feedback is disabled, unlike the other events. Moves still under way lose
  // their stars.
  FeedbackRoot::FinishAnimation();
  CancelMoves();
}

}  // namespace game
