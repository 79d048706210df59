#pragma once

#include <string>

#include "engine/core/routine.h"
#include "engine/ui/toggle.h"
#include "game/foundation/back_key.h"
#include "game/ui/popup.h"

namespace game {

// Stops the race: by its button, the back key, and by itself when the game loses the screen. Offers the
// settings that matter while riding, a fresh start, and the way out.
class PauseMenu : public engine::Component, public IAndroidBackButtonListener, public engine::ActionTarget {
 public:
  FIELDS(PauseMenu, pauseButton, sounds, music, firstPersonCamera, cinematicTricks, controlButton,
         quitToMenuButton)
  ACTIONS(OnClick_PauseButton, OnClick_ResumeButton, OnClick_QuitButton, OnClick_ResetButton,
          OnClick_ShowHowToPlayPopup)
  engine::Ref<engine::Object> pauseButton, quitToMenuButton;
  engine::Ref<engine::Toggle> sounds, music, firstPersonCamera, cinematicTricks, controlButton;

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
  ~PauseMenu() override;

 private:
  void EnablePause();
  void DisablePause();
  void SetToggles();
  static void Quit_Impl();

  static inline PauseMenu* instance_ = nullptr;
  bool active_ = false;
};

// What a new rider should know, in pictures and few words.
class HowToPlayPopup : public Popup {
 public:
  FIELDS_OF(HowToPlayPopup, Popup)
};

}  // namespace game
