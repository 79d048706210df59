/*
 * Runs the countdown in which the rider revs the engine. ShowMinigame takes the limits of the bike
 * and sets up the gauge, and only then can BeginMinigame start the countdown. Meanwhile
 * SetNormalizedRpm supplies the revs, and each physics step judges them and passes them to the
 * gauge. The last judgement before EndMinigame is the result that stays.
 */
#include "game/race/start/start_minigame.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/audio/ui_sounds.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/riders/mentors.h"
#include "game/foundation/flags.h"
#include "game/race/game_session.h"
#include "game/race/hud/track_title_animation.h"
#include "game/race/player_session.h"

namespace game {

COMPONENT(StartMinigameController);

namespace {

constexpr float kCountdown = 4, kAfterwards = 1;  // seconds
constexpr float kCountdownAnimation = 5;          // seconds at its own speed
constexpr float kDifficulty = 0.4f;               // share of the good zone that is taken away

}  // namespace

StartMinigameController::RpmLimits::RpmLimits(const BikeData* bike) {
  if (bike) {
    idleRevs = bike->rpmLimits.idle;
    whiteLineRevs = bike->rpmLimits.whiteline;
    // The modifier has to be in before the white line is moved below, as that depends on the green
    // line. A factor above 1 widens the good zone at its top.
    greenLineRevs = bike->rpmLimits.greenline * MentorData::GetSecondaryStats().startMiniGameModifier;
    redLineRevs = bike->rpmLimits.redline;
  }
  // The good zone shrinks from below, also for the defaults without a bike: 6000 + (8000 - 6000) *
  // 0.4 = 6800, which leaves 1200 of 2000 revs.
  whiteLineRevs += (greenLineRevs - whiteLineRevs) * kDifficulty;
}

void StartMinigameController::OnCreated() {
  Only::OnCreated();
  Controls::RegisterListener(*this);
  // 5 / 4 = 1.25, so that the animation ends together with the countdown.
  gaugeAnimator->speed = kCountdownAnimation / kCountdown;
}

// Both ends of the range count, and without a player the answer is no.
bool StartMinigameController::IsTaught() {
  const PlayerData* player = DataContext::Current().player;
  return player && Flags::IsFlagEnabled(Flags::StartMinigameTutorial) &&
         player->FtueProgress() >= FTUEProgress::PvpIntroStart &&
         player->FtueProgress() <= FTUEProgress::PvpIntroEnd;
}

void StartMinigameController::ShowMinigame() {
  if (!instance_) return;
  const PlayerData* player = DataContext::Current().player;
  instance_->rpmLimits_ = RpmLimits(player ? player->RecentBike() : nullptr);
  const RpmLimits& limits = instance_->rpmLimits_;
  // Cancel leaves the gauge switched off, so it has to be switched on again here.
  instance_->gaugeAnimator->object().SetActive(true);
  instance_->gaugeAnimator->Rebind();
  instance_->rpmGauge->SetValues(limits.redLineRevs, limits.greenLineRevs, limits.whiteLineRevs,
                                 instance_->settings.redlineCrossing);
  instance_->rpmGauge->ShowTutorialTexts = IsTaught();
  instance_->currentRevs_ = limits.idleRevs;
  // From now on the gauge follows the revs, but Running() stays false until BeginMinigame sets
  // started_.
  instance_->running_ = true;
  instance_->started_ = false;
}

void StartMinigameController::BeginMinigame() {
  // Needs ShowMinigame first, and lets a second call pass without starting a second countdown.
  if (!instance_ || !instance_->running_ || instance_->started_) return;
  GameSession::SetSessionState(GameSession::State::StartMinigame);
  TrackTitleAnimation::StartCountdown();
  instance_->started_ = true;
  instance_->task_Countdown();
}

void StartMinigameController::Cancel() {
  if (!instance_) return;
  // Stops the countdown before it can reach EndMinigame and report a start that was called off.
  instance_->StopRoutines();
  instance_->running_ = false;
  instance_->gaugeAnimator->object().SetActive(false);
  TrackTitleAnimation::Cancel();
}

Routine StartMinigameController::task_Countdown() {
  gaugeAnimator->SetTrigger("countdown");
  // Counts in physics steps, the same beat in which the revs are judged; with steps of 0.02
  // seconds that makes about 200.
  for (float left = kCountdown; left > 0; left -= Time::fixedStep) co_await PhysicsStep();
  EndMinigame();
  // Leaves the verdict on the screen for a while before the gauge goes out.
  for (float left = kAfterwards; left > 0; left -= Time::fixedStep) co_await PhysicsStep();
  gaugeAnimator->SetTrigger("out");
}

void StartMinigameController::SetNormalizedRpm(float rpm) {
  if (!instance_) return;
  StartMinigameController& game = *instance_;
  const RpmLimits& limits = game.rpmLimits_;
  if (!game.touch_) {  // an idling engine is never quite steady
    // At most 0.025 of the range, which is 225 revs between 1000 and 10000. It fades with the revs
    // of the previous call: half of it is left 500 above idle, nothing from 1000 on.
    float unrest = 0.025f * Clamp01(PerlinNoise(static_cast<float>(Time::physicsNow) * 10, 1));
    rpm += unrest * (1 - Clamp01((game.currentRevs_ - limits.idleRevs) / 1000));
  }
  // 0 is idle and 1 the red line, so 0.5 gives 5500 revs with the default limits. The clamp keeps
  // the revs from leaving that range.
  game.currentRevs_ = Lerp(limits.idleRevs, limits.redLineRevs, Clamp01(rpm));
}

StartMinigameController::MinigameResult StartMinigameController::Judge() const {
  // Up to 500 above idle counts as not revving at all. With the default limits the unrest of an
  // idling engine stays below that.
  if (currentRevs_ < rpmLimits_.idleRevs + 500) return MinigameResult::None;
  // With the limits used without a bike, 1500 to below 6800 is too little, 6800 to below 8000 is
  // good, and 8000 or more is too much.
  if (currentRevs_ < rpmLimits_.whiteLineRevs) return MinigameResult::BelowGreenArea;
  return currentRevs_ < rpmLimits_.greenLineRevs ? MinigameResult::GreenArea : MinigameResult::AboveGreenArea;
}

void StartMinigameController::OnPhysicsStep() {
  if (!running_) return;
  currentResult_ = Judge();
  rpmGauge->UpdateGauge(currentRevs_, currentResult_);
}

void StartMinigameController::EndMinigame() {
  rpmGauge->StartMinigameEnded(currentResult_);
  // Stops OnPhysicsStep from judging again, so Result() keeps the value of this moment. Both flags
  // are set before the session is told, so that it already finds Finished() true.
  running_ = false;
  finished_ = true;
  if (currentResult_ == MinigameResult::GreenArea) UISounds::Play("START_MINIGAME_PERFECT", 0.2f);
  PlayerSession::StartMinigameFinished();
}

}  // namespace game
