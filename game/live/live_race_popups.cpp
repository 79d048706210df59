/*
 * Keeps the search popup up to date each frame and hands a cancel to PvpManager.
 */
#include "game/live/live_race_popups.h"

#include <cmath>

#include "engine/core/time.h"
#include "game/live/photon_manager.h"
#include "game/live/pvp_manager.h"

namespace game {

COMPONENT(MatchmakingPopup);
COMPONENT(WaitingForPlayersView);

void MatchmakingPopup::OnFrame() {
  // Unscaled time, so the clock keeps its pace when game time is slowed or stopped.
  searched_ += engine::Time::unscaledDelta;
  title->text = "Searching for players.. " + std::to_string(std::lround(searched_));
  const auto& members = PhotonManager::Instance()->Client().Members();
  auto nameOf = [&members](size_t place) {
    return place < members.size() ? members[place].nickName : "Looking for players...";
  };
  playerOneName->text = nameOf(0);
  playerTwoName->text = nameOf(1);
}

void MatchmakingPopup::DisableCancelButton() { cancelMatchmakingButton->SetActive(false); }

void MatchmakingPopup::HandleCancelButtonClicked() { PvpManager::Instance()->Cancel(); }

bool MatchmakingPopup::OnBackButtonPressed() {
  // Back cancels only while the cancel button is active, but it returns true either way.
  if (cancelMatchmakingButton->IsActive()) HandleCancelButtonClicked();
  return true;
}

}  // namespace game
