/*
 * Acts on the developers' buttons: opens a panel, changes the scene, or ends the race with a
 * made-up result. Track choice and reset share LeaveFor, which quiets the running session before
 * it asks for the next scene. Win and lose share FinishRace, which walks through the steps of a
 * finish in order, down to the result screen.
 */
#include "game/devtools/race/debug_pause_buttons.h"

#include "engine/core/scene.h"
#include "game/backend/ghost_service.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/devtools/race/debug_race_summary_view.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/menus/race/ingame_overlay.h"
#include "game/menus/race/pause_menu.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/race/results/session_score.h"
#include "game/race/start/start_minigame.h"
#include "game/ui/covers/full_screen_fader.h"

namespace game {

COMPONENT(DebugPauseButtons);

namespace {

// The bike rolls on until the next scene comes; nobody must hear of it any more.
void LeaveFor(const std::string& scene) {
  FullScreenFader::Cancel();
  SlowMotionUtil::Cancel();
  GameSession::SetSessionState(GameSession::State::Undefined);
  SceneLoader::LoadGameplay(scene);
}

}  // namespace

void DebugPauseButtons::OnClick_GameplaySettings() { IngameOverlay::ActivateOverlay("SETTINGS"); }
void DebugPauseButtons::OnClick_TrackSelect() { LeaveFor("SceneSelector"); }
// Loading the active scene by its own name starts the same track afresh.
void DebugPauseButtons::OnClick_Reset() { LeaveFor(Scenes::Active().name()); }

void DebugPauseButtons::OnClick_Summary() {
  if (Bike* bike = PlayerSession::Bike()) DebugRaceSummaryView::Show(*bike);
}

void DebugPauseButtons::FinishRace(int placement, float resultTime) {
  // Leaves the pause first, so that the finish below does not run under an open pause menu.
  if (auto* pause = Scenes::FindComponent<PauseMenu>()) pause->OnClick_ResumeButton();
  if (Bike* bike = PlayerSession::Bike()) bike->OnTutorialLessonFinished();  // the real goal counts no more
  StartMinigameController::Cancel();
  ControlFeedbackSystem::OnFinish();
  GameSession::FinishLineCrossed();
  SessionScore::CreateResultScores(resultTime, false);
  // Places count from 1 here and from 0 in BookResult: a win passes 0, a fourth place 3.
  PlayerSession::BookResult(placement - 1);
  const int milliseconds = static_cast<int>(resultTime) * 1000;
  GhostService::SendGhostData(milliseconds, "", placement, {});
  PlayerSession::LeaveTheTrack(1);
  GameSession::ShowResultScreen();
}

}  // namespace game
