#pragma once

#include <string>

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "engine/ui/image.h"
#include "engine/ui/toggle.h"
#include "game/foundation/device/back_key.h"

namespace game {

// Stops the race: by its button, the back key, and by itself when the game loses the screen. Offers the
// settings that matter while riding, a fresh start, and the way out. Behind it stands a still picture of the
// race, so that nothing has to be drawn meanwhile.
class PauseMenu : public Only<PauseMenu>, public IAndroidBackButtonListener, public engine::ActionTarget {
 public:
  FIELDS(PauseMenu, pauseButton, sounds, music, firstPersonCamera, cinematicTricks, controlButton,
         quitToMenuButton, restartButton, loginZAR, stillPicture)
  ACTIONS(OnClick_PauseButton, OnClick_ResumeButton, OnClick_QuitButton, OnClick_ResetButton,
          OnClick_ShowHowToPlayPopup)
  Ref<Object> pauseButton, quitToMenuButton, restartButton;
  Ref<Object> loginZAR;  // invites to sign in, in the first lesson only
  Ref<RawImage> stillPicture;
  Ref<Toggle> sounds, music, firstPersonCamera, cinematicTricks, controlButton;

  static void Show();
  static void SetButtonEnabled(bool enabled);
  static void ToggleCanvas();

  void OnClick_PauseButton() { active_ ? DisablePause() : EnablePause(); }
  void OnClick_ResumeButton() { OnClick_PauseButton(); }
  void OnClick_QuitButton();
  void OnClick_ResetButton();
  void OnClick_ShowHowToPlayPopup();

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override;

  void OnCreated() override;
  void OnAppFocus(bool focused) override;
  void OnAppPaused(bool paused) override;

 private:
  void EnablePause();
  void DisablePause();
  void ParkCameras();
  void ReturnCameras();
  void SetToggles();
  void SetOffers();
  static void Quit_Impl();

  bool active_ = false, hadButton_ = true;
  float timeScale_ = 1;                  // a lesson may have slowed the time down
  std::string mix_;                      // what was heard: a wreck lets the engine die away
  Ref<Camera> sceneCamera_, hudCamera_;  // that were drawing
};

}  // namespace game
