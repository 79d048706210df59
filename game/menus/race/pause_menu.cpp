/*
 * Freezes a running race and later sets it going again. EnablePause saves what it is about to
 * change (the button, the time scale, the cameras, the sound mix) and DisablePause puts it back,
 * so the two belong in pairs; active_ keeps a second pause from overwriting the saved values. The
 * pause button, the back key and the loss of focus all lead there. Quitting and restarting set the
 * clock going themselves, and only a quit that leaves a session alive goes through DisablePause as
 * well.
 */
#include "game/menus/race/pause_menu.h"

#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/render/material.h"
#include "engine/render/pictures/texture.h"
#include "engine/ui/canvas.h"
#include "game/audio/audio_system.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/race/control_button.h"
#include "game/menus/race/ingame_overlay.h"
#include "game/race/camera/game_camera.h"
#include "game/race/feedback/feedback_root.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/race/race_setup.h"
#include "game/services/challenge_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/popups/how_to_play_popup.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/popups/popup_host.h"

namespace game {

COMPONENT(PauseMenu);

namespace {

// Each start takes one of its attempts.
bool LeavesChallenge() {
  // Unknown progress counts like having no attempts left: in both cases OnClick_ResetButton goes
  // back to the menu instead of loading the level again.
  if (GameSession::CurrentMode() != GameMode::Challenge) return false;
  const ChallengeProgress* progress =
      ChallengeService::GetChallengeProgressData(RaceEvent::Current()->GameModeParam);
  return !progress || !progress->AttemptsLeft();
}

// Until a race has begun, the session still tells of the last one.
bool ShouldPause() { return GameplayStart::Initialized() && GameSession::ShouldPause(); }
}  // namespace

void PauseMenu::OnCreated() {
  Only::OnCreated();
  AndroidBackListener::AddListener(this);
}

void PauseMenu::Show() {
  if (instance_) instance_->EnablePause();
}

void PauseMenu::ToggleCanvas() {
  if (Canvas* canvas = instance_ ? instance_->object().Find<Canvas>() : nullptr)
    canvas->SetEnabled(!canvas->enabled());
}

void PauseMenu::SetButtonEnabled(bool enabled) {
  if (instance_) instance_->pauseButton->SetActive(enabled);
}

void PauseMenu::EnablePause() {
  if (active_ || SceneLoader::SceneLoading()) return;  // nobody would set the next race's clock going again
  // What comes after a finished fade waits for the time to pass, and the menu would lie below the cover.
  if (FullScreenFader::Covers() && !FullScreenFader::FadeInProgress()) return;
  object().Find<Canvas>()->SetEnabled(true);  // a race that stands still needs its way on
  // Read before the button is hidden, so that DisablePause brings it back only if it was there.
  hadButton_ = pauseButton->activeSelf();
  SetButtonEnabled(false);
  FramerateLimiter::SetEnableAdaptiveFramerate(true);
  FullScreenFader::Pause();
  SlowMotionUtil::Hold(true);
  // The old scale is kept as the clock stops: a race slowed to 0.3 goes on at 0.3, not at 1.
  timeScale_ = std::exchange(Time::scale, 0.0f);
  ParkCameras();
  IngameOverlay::ActivateOverlay("PAUSE_MENU");
  SetToggles();
  SetOffers();
  active_ = true;
  // Has to be read before the transition below, or DisablePause would have only the pause page's
  // own mix to return to.
  mix_ = AudioSystem::CurrentMixerSnapshot();
  AudioSystem::TransitionToMixerSnapshot("FullscreenPage", 0.1f);
  FeedbackRoot::Hide();
}

void PauseMenu::DisablePause() {
  SetButtonEnabled(hadButton_);
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
  FullScreenFader::Resume();
  Time::scale = std::exchange(timeScale_, 1.0f);
  IngameOverlay::CloseAll();
  ReturnCameras();
  active_ = false;
  GameCamera::OnPauseMenuClosed();
  // Whoever let go of his finger meanwhile has ended a lesson's slow time, and its sound with it.
  if (AudioSystem::CurrentMixerSnapshot() == "FullscreenPage")
    AudioSystem::TransitionToMixerSnapshot(mix_, 0.3f);
  SlowMotionUtil::Hold(false);
  FeedbackRoot::Show();
}

void PauseMenu::ParkCameras() {
  GameCamera* camera = GameCamera::Instance();
  if (!camera) return;
  // Gives a null reference for a camera that is missing or switched off, so that ReturnCameras
  // does not turn on one that was off before the pause.
  auto drawing = [](const Ref<Camera>& each) { return each && each->enabled() ? each : Ref<Camera>(); };
  sceneCamera_ = drawing(camera->sceneCamera);
  hudCamera_ = drawing(camera->worldSpaceHudCamera);
  auto picture = RenderTexture::Make(Screen::Width(), Screen::Height());
  // Both cameras draw once into the same picture, the scene before the HUD, and are then let go of
  // it and switched off. The target must be cleared, or they would go on drawing into the texture
  // after the pause.
  for (const Ref<Camera>& each : {sceneCamera_, hudCamera_}) {
    if (!each) continue;
    each->target = picture;
    each->Render();
    each->target = nullptr;
    each->SetEnabled(false);
  }
  auto still = RenderTexture::Make(Screen::Width(), Screen::Height());
  CameraEffect::Draw(picture, still.get(), *Material::Load("OpaqueCopy"));
  stillPicture->Show(still);
}

void PauseMenu::ReturnCameras() {
  for (Ref<Camera>* each : {&sceneCamera_, &hudCamera_}) {
    // The references are dropped as well, so that a later call cannot switch on cameras kept from
    // an earlier pause.
    if (*each) (*each)->SetEnabled(true);
    *each = nullptr;
  }
  stillPicture->Show(nullptr);
}

// Which buttons appear depends on the mode and the player's progress, so this runs anew at each
// pause. Outside the Ftue mode, a player still at PvpRacing with a reputation of 0 gets no quit
// button; with a reputation of 1 he does.
void PauseMenu::SetOffers() {
  const PlayerData& player = *DataContext::Current().player;
  // No tutorial waits in the menu for somebody who leaves its races.
  quitToMenuButton->SetActive(
      GameSession::CurrentMode() != GameMode::Ftue &&
      (player.FtueProgress() > FTUEProgress::PvpRacing || player.GetPlayerReputation() > 0));
  restartButton->SetActive(!GameModeAccessor::IsPvpRace());  // the other one rides on
  loginZAR->SetActive(SceneLoader::IsTutorialLoaded());
}

void PauseMenu::SetToggles() {
  // This runs at each pause, so the old handler goes first, or they would pile up. The stored flag
  // is set silently and before the new handler is added, so that showing it neither writes it back
  // nor sets off its effect.
  auto link = [this](const Ref<Toggle>& toggle, std::string_view key, std::function<void(bool)> then = {}) {
    toggle->changed.Remove(*this);
    toggle->SetSilently(Settings::IsFlagEnabled(key));
    // The handler holds only a view of the key, so the key's text must live as long as the handler
    // does.
    toggle->changed.Add(*this, [key, then](bool isOn) {
      Settings::SetFlag(key, isOn);
      if (then) then(isOn);
    });
  };
  link(sounds, Settings::PREFS_KEY_SOUND, [](bool) { AudioSystem::OnToggleSfx(); });
  link(music, Settings::PREFS_KEY_MUSIC, [](bool) { AudioSystem::OnToggleMusic(); });
  link(firstPersonCamera, Settings::PREFS_KEY_FIRST_PERSON_VIEW);
  link(cinematicTricks, Settings::PREFS_KEY_CINEMATIC_TRICKS);
  link(controlButton, Settings::PREFS_KEY_SHOW_CONTROL_BUTTON, &ControlButton::SetVisibility);
}

// Leaving the screen stops the race; it does not go on by itself.
void PauseMenu::OnAppFocus(bool focused) {
  if (!focused && !active_ && ShouldPause()) EnablePause();
}
// If both callbacks come for one departure, the second finds active_ set by the first and does
// nothing.
void PauseMenu::OnAppPaused(bool paused) { OnAppFocus(!paused); }

void PauseMenu::OnBackKeyPressed() {
  if (active_) {
    DisablePause();
  } else if (ShouldPause() || pauseButton->IsActive()) {
    Show();
  }
}

void PauseMenu::OnClick_QuitButton() {
  std::string title = LocalizationHelper::Find("APPLICATION_QUIT_TITLE");
  const bool challenge = GameSession::CurrentMode() == GameMode::Challenge;
  const char* question = challenge ? "CHALLENGE_QUIT_CONFIRMATION" : "DAILY_CHALLENGE_QUIT_CONFIRMATION";
  MessageBoxPopup::Ask(title, LocalizationHelper::Format(question, {title}), "PAUSE_QUIT", "SHOP_CANCEL",
                       &PauseMenu::Quit_Impl);
}

void PauseMenu::Quit_Impl() {
  // The pause has left the clock at 0, and DisablePause does not run when the session ends here,
  // so the fade, the slow motion and the time scale are cleared first.
  FullScreenFader::Cancel();
  SlowMotionUtil::Cancel();
  Time::scale = 1;
  AnalyticsHit::RaceAbort();
  GameSession::HandleQuitGame();
  PlayerSession::OnGoToMenuClicked();
  bool stays = GameSession::SessionState() != GameSession::State::Undefined;
  if (!stays || !instance_) return;  // otherwise a lesson goes on here
  // These replace the values saved at the pause. Otherwise DisablePause would bring back a slow
  // motion that has just been cancelled, say a scale of 0.3, and the sound that went with it.
  instance_->timeScale_ = 1;
  instance_->mix_ = "Normal";
  instance_->DisablePause();
}

void PauseMenu::OnClick_ResetButton() {
  FullScreenFader::Cancel();
  SlowMotionUtil::Cancel();
  // DisablePause is not called on this way out either, and without this line the next scene would
  // start with its clock at 0.
  Time::scale = 1;
  if (LeavesChallenge()) return GameSession::ReturnToMenu();
  RaceEvent::GenerateNewUuid();
  GameSession::ReloadLevel();
}

void PauseMenu::OnClick_ShowHowToPlayPopup() { PopupHost::Show<HowToPlayPopup>(); }

}  // namespace game
