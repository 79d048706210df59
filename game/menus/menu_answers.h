/*
 * Answers the calls that the MenuCalls and RaceMenuCalls interfaces declare by handing each to the
 * page, tab, button or dialogue that does the work. Neither struct keeps state of its own, so what
 * a call does depends on the class behind it.
 */
#pragma once

#include "game/dialogue/mentor_dialog.h"
#include "game/menus/main/race_main_page.h"
#include "game/menus/mentors/trick_selector.h"
#include "game/menus/race/control_button.h"
#include "game/menus/race/pause_menu.h"
#include "game/race/race_menu_calls.h"
#include "game/tabs/main_tabs.h"

namespace game {

struct MenuAnswers : MenuCalls {
  MenuCameraScene* CameraScene() override { return MenuCameraController::Instance(); }
  void FinishLoadingTabs() override { MainTabs::FinishLoading(); }
  bool TabsLoaded() override { return MainTabs::Loaded(); }
  void StreamedContentChanged() override { RaceMainPage::StreamedContentChanged(); }
  // Hands the current choice to the server; it doesn't choose a trick.
  void ChangeSelectedTrick() override { TrickSelector::ChangeSelectedTrick(); }
  void RedirectTab(const MenuRedirect::RedirectData& redirect) override { MainTabs::RedirectTab(redirect); }
  void HideMainPages() override { MainTabs::HideMainPages(); }
  void ShowMainPages() override { MainTabs::ShowMainPages(); }
};

struct RaceMenuAnswers : RaceMenuCalls {
  void EnablePauseButton(bool enabled) override { PauseMenu::SetButtonEnabled(enabled); }
  void TogglePauseMenu() override { PauseMenu::ToggleCanvas(); }
  // Flips the canvas, so a second call undoes the first.
  void ToggleControlButton() override { ControlButton::ToggleCanvas(); }
  // SetState ignores a hint equal to the last one, so repeating it doesn't restart the animation.
  void SetControlHint(ControlHint hint) override { ControlButton::SetState(hint); }
  bool DialogueVisible() override { return MentorDialog::Visible(); }
};

}  // namespace game
