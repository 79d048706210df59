#include "engine/core/time.h"
#include "game/audio/ui_sounds.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/data/races/race_rewards.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/lesson_calls.h"
#include "game/race/player_session.h"
#include "game/race/race_menu_calls.h"
#include "game/race/results/session_score.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/covers/full_screen_fader.h"

// The two ways in which a ride ends: a crash, and the finish.
namespace game {
namespace {

constexpr float kWreckTime = 3, kCoverTime = 0.7f;           // seconds that a crash is shown, and fades
constexpr float kCheerTime = 1.5f, kFinishCoverTime = 0.5f;  // the same at the finish

void ContinueAfterCrash() {
  FullScreenFader::FadeOut(kCoverTime);
  if (Upstairs<LessonCalls>().IsTutorial()) return Upstairs<LessonCalls>().RetryLesson();
  GameMode mode = GameSession::CurrentMode();
  if (GameSession::ReloadTutorial()) return;
  if (IPvpGameMode* liveRace = GameModeAccessor::PvpGameMode()) return liveRace->HandlePlayerCrashed();
  if (mode == GameMode::Challenge || mode == GameMode::Pvp) return GameSession::ReturnToMenu();
  GameSession::LoadNextLevel();
}

// The bike rolls on for a moment while a menu loads.
bool HasLeft() { return GameSession::SessionState() == GameSession::State::Undefined; }

void UploadGhost(float seconds) {
  GameMode mode = GameSession::CurrentMode();
  std::function<void()> eventIsOver;
  if (GameModeExtension::IsEvent(mode)) eventIsOver = PlayerSession::OnEventIsOver;
  const PlayerData* player = DataContext::Current().player;
  if (player && player->victoryAnimationTrack.selectedAnimation.empty())
    VictoryAnimationTrack::SetNextRandomAnimation();
  GhostsManager::UploadPlayerGhostData(seconds, std::move(eventIsOver));
}

}  // namespace

void PlayerSession::BookResult(int position) {
  PlayerData* player = DataContext::Current().player;
  if (!player || !RaceEvent::Current()) return;
  RaceEndHook::Hook_GetRaceRewards(position);
  GameMode mode = GameSession::CurrentMode();
  if (mode == GameMode::PveStory && position == 0) player->AdvanceStory_Local();
  if (mode == GameMode::PveStoryline && position == 0) player->AdvanceStoryline_Local();
  if (mode == GameMode::PvpLadder) player->UpdateGamePlayStatistics(position == 0);
}

void PlayerSession::OnCrashed(bool scram) {
  if (HasLeft()) return;
  if (GameSession::SessionState() == GameSession::State::RaceFinished) return;  // the result stands already
  ControlFeedbackSystem::OnCrashed();
  Upstairs<RaceMenuCalls>().EnablePauseButton(false);
  AnalyticsHit::PlayerCrashed(scram);
  FullScreenFader::FadeIn(kCoverTime, kWreckTime, ContinueAfterCrash);
}

void PlayerSession::OnFinishLineCrossed(float seconds) {
  if (HasLeft()) return;
  ControlFeedbackSystem::OnFinish();
  if (GameModeAccessor::HasLiveOpponent()) {
    SessionScore::AddPlayerResultScoresPvp(seconds + GameModeAccessor::PvpGameMode()->TimeStoodStill(),
                                           false);
    GameSession::FinishLineCrossed();
    GameModeAccessor::GameMode()->HandlePlayerFinishedRace();
    return;
  }
  SessionScore::CreateResultScores(seconds, false);
  GameSession::FinishLineCrossed();
  Upstairs<RaceMenuCalls>().EnablePauseButton(false);  // the race counts now: there is nothing to quit
  BookResult(SessionScore::GetPlayerPositionIndex());
  LeaveTheTrack(kCheerTime);
  if (!Upstairs<LessonCalls>().IsTutorial()) UploadGhost(seconds);
  ShowResultScreen();
}

// A lesson's end isn't covered, and neither is a new player's race, from which the tutorial leads on.
void PlayerSession::LeaveTheTrack(float cheerTime) {
  const PlayerData* player = DataContext::Current().player;
  if (player && !player->IsFtueCompleted()) {
    Upstairs<TutorialCalls>().Reached(Milestone::RaceFinished);
  } else if (!Upstairs<LessonCalls>().IsTutorial()) {
    FullScreenFader::FadeIn(kFinishCoverTime, cheerTime);
  }
}

void PlayerSession::ShowResultScreen() {
  if (instance_) instance_->resultRoutine_ = instance_->task_ShowResultScreen();
}

void PlayerSession::OnEventIsOver() {
  if (instance_) instance_->task_TimeUp();
}

// The message takes the place of the results, and must end up neither under the finish's cover nor under the
// pause menu.
Routine PlayerSession::task_TimeUp() {
  resultRoutine_.Stop();
  Upstairs<RaceMenuCalls>().EnablePauseButton(false);
  auto covered = [] { return Time::scale > 0 && !FullScreenFader::FadeInProgress(); };
  co_await Until(covered);
  Upstairs<EventCalls>().ShowTimeUp(GameSession::ReturnToMenu);
  FullScreenFader::FadeOut(kCoverTime);
}

Routine PlayerSession::task_ShowResultScreen() {
  UISounds::Play("REACH_GOAL", 0.1f);
  co_await Seconds(POST_FINISH_WAIT_TIME);
  if (!HasLeft()) GameSession::ShowResultScreen();
}

void PlayerSession::OnGoToMenuClicked() { GameSession::ReturnToMenu(); }

}  // namespace game
