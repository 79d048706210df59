/*
 * Declares the page of developers' buttons and the routines behind them. The public handlers take
 * no arguments, so a button needs nothing but the name of one. Those that ask the server start a
 * private routine and return without waiting for its end. Commands to the Zeltbot all pass through
 * task_ZeltbotCommand, and what follows them is given as a callback.
 */
#pragma once

#include <functional>
#include <string>

#include "game/devtools/debug/logger_settings_view.h"
#include "game/devtools/zeltbot_helper.h"
#include "game/ui/page.h"

namespace game {

// "DEBUG_SETTINGS": a button for each thing that a developer wants now and then. It grants money and unlocks,
// resets the account, opens single pages, moves the server's day, and provokes errors.
class DebugSettingsPage : public Page {
 public:
  // Names the references declared below, as ACTIONS_OF names the handlers. OnBackButtonPressed
  // isn't among those, being an override of Page.
  FIELDS_OF(DebugSettingsPage, Page, loggerSettingsContent, loginPanels, portraits, ftueSelect)
  ACTIONS_OF(Page, OnCheatButtonClicked, OnCheatPointsButtonClicked, OnCheatMentorsButtonClicked,
             OnClick_GetReputation, OnLootboxButtonClicked, OnReloadGameButtonClicked, OnClick_ResetAccount,
             OnClick_ShowTeamEditProfile, OnClick_ShowCanActivationPage, OnClick_ShowEventInstructionsPage,
             OnClick_ShowCodeInputPopup, OnClick_ShowEventLandingPopup, OnClick_ShowTeamLeaderboardPopup,
             OnClick_ShowRankUpPopup, OnClick_ShowPlayerCardPage, OnClick_Notification, OnClick_NetworkError,
             OnClick_ThrowException, OnClick_ForceCrash, OnClick_IncrementGameDay, OnClick_GetAllGear,
             OnClick_GetAllTrails, OnClick_AddSeasonPoints, OnClick_AddTokenStoreCurrency,
             OnClick_LoggerSettings, OnClick_PlayPvp, OnClick_LoginPanels, OnClick_TrackSelect,
             OnClick_Portraits)
  Ref<LoggerSettingsView> loggerSettingsContent;
  // All of them must be set, since the back button asks each in turn whether it is active. No
  // handler here opens ftueSelect; this page only closes it.
  Ref<Object> loginPanels, portraits, ftueSelect;

  // --- money and unlocks
  void OnCheatButtonClicked() { task_CheatFunds(); }
  void OnCheatPointsButtonClicked() { task_CheatPoints(); }
  void OnCheatMentorsButtonClicked() { task_CheatMentors(); }
  void OnClick_GetReputation() { task_CheatReputationPoints(); }
  void OnClick_AddSeasonPoints();
  void OnClick_AddTokenStoreCurrency();
  void OnClick_GetAllGear();
  void OnClick_GetAllTrails();
  // Books a little cash first, then shows a box with the same amount.
  void OnLootboxButtonClicked();

  // --- the account
  void OnClick_IncrementGameDay();
  void OnReloadGameButtonClicked() { ReloadGame(); }
  // Only asks; the reset starts when the box is confirmed.
  void OnClick_ResetAccount();

  // --- pages
  void OnClick_ShowTeamEditProfile();
  void OnClick_ShowCanActivationPage();
  void OnClick_ShowEventInstructionsPage();
  void OnClick_ShowCodeInputPopup();
  void OnClick_ShowEventLandingPopup();
  void OnClick_ShowTeamLeaderboardPopup();
  void OnClick_ShowRankUpPopup();
  void OnClick_ShowPlayerCardPage();

  // --- tools
  void OnClick_PlayPvp();
  void OnClick_TrackSelect();
  void OnClick_Portraits();
  void OnClick_LoginPanels();
  void OnClick_LoggerSettings();

  // --- what must go wrong now and then
  void OnClick_Notification();
  void OnClick_NetworkError();
  void OnClick_ThrowException();
  void OnClick_ForceCrash();

  void OnBackButtonPressed() override;  // closes a panel of the page first

 private:
  // Static, so that its address can serve as the onComplete of a command without holding on to the
  // page.
  static void ReloadGame();
  Routine task_CheatFunds();
  Routine task_CheatPoints();
  Routine task_CheatMentors();
  Routine task_CheatReputationPoints();
  Routine task_OpenLootbox();
  Routine task_ClearAccount();
  // Takes onComplete by value, because the routine can outlive the caller's argument. It must hold
  // a function, if only an empty lambda, and isn't called when there is no player.
  Routine task_ZeltbotCommand(ZeltbotHelper::Commands command, int amount, std::function<void()> onComplete);
  Routine task_GetPlayerData();
  Routine task_NetworkErrorCall(int errorCode);
};

}  // namespace game
