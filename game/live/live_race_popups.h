#pragma once

#include "engine/ui/text.h"
#include "game/ui/popups/popup.h"

namespace game {

// "Searching for players..", with a clock and the names of those who have come.
class MatchmakingPopup : public Popup {
 public:
  FIELDS_OF(MatchmakingPopup, Popup, title, playerOneName, playerTwoName, cancelMatchmakingButton)
  ACTIONS_OF(Popup, HandleCancelButtonClicked)
  Ref<Text> title, playerOneName, playerTwoName;
  Ref<Object> cancelMatchmakingButton;

  void HandleCancelButtonClicked();
  void DisableCancelButton();
  void OnFrame() override;
  bool OnBackButtonPressed() override;

 private:
  float searched_ = 0;  // seconds
};

// "Waiting for the other rider", at the start and at the finish.
class WaitingForPlayersView : public Popup {
 public:
  FIELDS_OF(WaitingForPlayersView, Popup)
};

}  // namespace game
