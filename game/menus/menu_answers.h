#pragma once

#include "game/dialogue/mentor_dialog.h"
#include "game/menus/main/main_menu.h"
#include "game/menus/race/control_button.h"
#include "game/menus/race/pause_menu.h"
#include "game/race/race_menu_calls.h"
#include "game/ui/menu_calls.h"

namespace game {

struct MenuAnswers : MenuCalls {
  MenuCameraScene* CameraScene() override { return MainMenu::Instance(); }
  bool TabsLoaded() override { return !MainMenu::Instance() || MainMenu::Instance()->RiderShown(); }
  void ShowRider() override { MainMenu::ShowRider(); }
  void RedirectTab(const MenuRedirect::RedirectData& redirect) override { MainMenu::RedirectTab(redirect); }
};

struct RaceMenuAnswers : RaceMenuCalls {
  void EnablePauseButton(bool enabled) override { PauseMenu::SetButtonEnabled(enabled); }
  void TogglePauseMenu() override { PauseMenu::ToggleCanvas(); }
  void ToggleControlButton() override { ControlButton::ToggleCanvas(); }
  void SetControlHint(ControlHint hint) override { ControlButton::SetState(hint); }
  bool DialogueVisible() override { return MentorDialog::Visible(); }
};

}  // namespace game
