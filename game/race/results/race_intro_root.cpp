/*
 * Builds the intro and result objects at this component's position and runs the change from race
 * to results. CreateObjects() has to come before ShowDiorama(), which otherwise finds nothing to
 * show. The result screen is made only when asked for, is filled behind the cover, and appears
 * once its riders are dressed or patience runs out.
 */
#include "game/race/results/race_intro_root.h"

#include "game/audio/audio_system.h"
#include "game/data/races/race_event.h"
#include "game/foundation/busy_scope.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/player_session.h"
#include "game/race/track/diorama_light.h"
#include "game/ui/covers/full_screen_fader.h"

namespace game {

COMPONENT(RaceIntroRoot);

namespace {
constexpr float kServerPatience = 20;  // seconds
constexpr float kBeforeDialogue = 0.5f;
}  // namespace

Object* RaceIntroRoot::SetAsChildAndTurn(const std::string& templateName) {
  if (templateName.empty()) return nullptr;
  Object& made = Object::Instantiate(templateName, &object());
  // Made at the marker's own position, but turned half round the vertical axis.
  made.SetPose(object().Position(), Quat::Euler(0, 180, 0));
  return &made;
}

void RaceIntroRoot::CreateObjects() {
  visualObject_ = SetAsChildAndTurn(dioramaTemplate);
  if (visualObject_) visualObject_->SetActive(false);
  if (RaceEvent::Current() && RaceEvent::Current()->HasBikeSelect)
    bikeSelectionObject_ = SetAsChildAndTurn(bikeSelectionTemplate);
}

void RaceIntroRoot::ShowDiorama() {
  if (!visualObject_) return;
  visualObject_->SetActive(true);
  if (auto* light = visualObject_->Find<IDioramaLight>()) light->Enable();
}

void RaceIntroRoot::HideDiorama() {
  if (!visualObject_) return;
  if (auto* light = visualObject_->Find<IDioramaLight>()) light->Disable();
  visualObject_->SetActive(false);
}

void RaceIntroRoot::DestroyBikeSelection() {
  if (bikeSelectionObject_) bikeSelectionObject_->Destroy();
}

Routine RaceIntroRoot::task_ShowResultScreen() {
  const bool event = GameModeAccessor::IsEventRace();
  Object* screen = SetAsChildAndTurn(event ? eventResultScreenTemplate : resultScreenTemplate);
  resultScreen_ = screen ? screen->FindInChildren<ResultScreen>(true) : nullptr;
  if (!resultScreen_) {  // nothing would lift the cover
    GameSession::ReturnToMenu();
    co_return;
  }
  resultScreen_->Initialize();
  resultScreen_->SetBike(PlayerSession::Bike());
  if (event) {
    // Lasts only for this block, so the busy state ends before the wait for the riders begins.
    BusyScope busy;
    co_await Until(GhostsManager::GhostDataResponseReceived, kServerPatience);
  }
  // A screen destroyed during the wait counts as done; otherwise the check would reach through an
  // empty reference.
  auto dressed = [this] { return !resultScreen_ || resultScreen_->StreamingDone(); };
  co_await Until(dressed, ResultScreen::kPatience);
  GhostsManager::RemoveGhosts();  // they stand on the podium now
  ShowDiorama();
  AudioSystem::TransitionToMixerSnapshot("Diorama", RESULT_SCREEN_FADEIN_DURATION);
  // The cover lifts only now, when ghosts are gone and the diorama stands.
  FullScreenFader::FadeOut(RESULT_SCREEN_FADEIN_DURATION);
  if (!RaceEvent::HasDialogue()) co_return;
  // As long as the fade, 0.5 seconds, so the dialogue starts when the picture is clear. The screen
  // may be gone by then, hence the check.
  co_await Seconds(kBeforeDialogue);
  if (resultScreen_) resultScreen_->ShowDialogue();
}

}  // namespace game
