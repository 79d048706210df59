// The steps that hand over to a screen of their own, and the overlay's buttons.
#include "engine/core/time.h"
#include "game/audio/audio_system.h"
#include "game/backend/player_data_service.h"
#include "game/dialogue/tutorial_root.h"
#include "game/dialogue/tutorial_screen_calls.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/race/camera/game_camera.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/covers/loading_screen.h"

namespace game {

namespace {

// Called only after a page has reported that it opened; otherwise the HUD camera and the sound
// stay as they are.
void MakeRoomForPage() {
  GameCamera::ToggleWSHudCamera(false);
  AudioSystem::TransitionToMixerSnapshot("FullscreenPage", 0.3f);
}

}  // namespace

void TutorialRoot::ShowBikeSelectionScreen() {
  if (Upstairs<TutorialScreenCalls>().ShowFirstBikeSelection()) MakeRoomForPage();
}

void TutorialRoot::ShowCharacterSelectionScreen(std::function<void()> onComplete) {
  if (Upstairs<TutorialScreenCalls>().ShowCharacterSelection(onComplete)) {
    MakeRoomForPage();
  } else if (onComplete) {
    // No page has opened that could call it later, so the sequence is carried on from here.
    onComplete();
  }
}

void TutorialRoot::ConfirmBike() { Upstairs<TutorialScreenCalls>().RevealFirstBike(); }

void TutorialRoot::ShowZARLoginScreen() {
  if (LoadingScreen::Instance()) LoadingScreen::Instance()->Hide();
  canvas->SetEnabled(true);
  zarLogin->SetActive(true);
  // Registered directly and not through SetVisible, so visible_ stays as it was; OnSkipClicked has
  // to undo this itself.
  AndroidBackListener::AddListener(this);
  loginFlow_ = Upstairs<TutorialScreenCalls>().ActivateLoginView(*zarLogin);
  if (loginFlow_) AnalyticsHit::StartLoginFlow(AnalyticsHit::LoginSource::FTUE);
}

void TutorialRoot::OnSkipClicked() {
  canvas->SetEnabled(false);
  // While visible_ is set, the registration belongs to SetVisible and is left alone.
  if (!visible_) AndroidBackListener::RemoveListener(this);
  // Only a login flow that really started is reported as skipped, and only once.
  if (std::exchange(loginFlow_, false)) AnalyticsHit::LoginSkip(AnalyticsHit::LoginSource::FTUE);
  AdvanceTutorial();
}

void TutorialRoot::OnBackKeyPressed() {
  // The back key first steps back inside the login view. Only at its beginning, or when the panel
  // holds no view, does it count as a skip.
  if (zarLogin->activeSelf() && !Upstairs<TutorialScreenCalls>().StepBackInLoginView(*zarLogin))
    OnSkipClicked();
}

void TutorialRoot::OnClick_SendPlayerName() {
  if (nameQueryField->text.empty()) return;
  PlayerDataService::SendSetPlayerName(nameQueryField->text);
  nameQueryContainer->SetActive(false);
  AdvanceTutorial();
}

void TutorialRoot::OnClick_QuitFTUE() {
  AdvanceTutorial();
  PlayerDataService::SendSetFtueStep(static_cast<int>(FTUEProgress::Step::Skipped), false);
  PlayerDataService::SendGameFlagEvent("FTUE_SKIP");
  // Set outright, so that the main menu runs at normal speed whatever the tutorial had done to the
  // time.
  Time::scale = 1;
  if (LoadingScreen::Instance()) LoadingScreen::Instance()->Show(LoadingSource::FtueLoadMainMenu, false);
  SceneManagementWrapper::ChangeScene("MainMenu");
}

}  // namespace game
