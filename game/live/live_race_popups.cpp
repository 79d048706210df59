#include "game/live/live_race_popups.h"

#include "engine/core/time.h"
#include "game/live/photon_manager.h"
#include "game/live/pvp_manager.h"

namespace game {

COMPONENT(MatchmakingPopup);
COMPONENT(WaitingForPlayersView);

void MatchmakingPopup::OnFrame() {
  searched_ += engine::Time::unscaledDelta;
  if (title) title->text = "Searching for players.. " + std::to_string(static_cast<int>(searched_));
  const auto& members = PhotonManager::Instance()->Client().Members();
  auto show = [&members](const engine::Ref<engine::Text>& slot, size_t index) {
    if (slot) slot->text = index < members.size() ? members[index].nickName : "Looking for players...";
  };
  show(playerOneName, 0);
  show(playerTwoName, 1);
}

void MatchmakingPopup::DisableCancelButton() {
  if (cancelMatchmakingButton) cancelMatchmakingButton->SetActive(false);
}

void MatchmakingPopup::HandleCancelButtonClicked() {
  Close();
  PvpManager::Instance()->Cancel();
}

bool MatchmakingPopup::OnBackButtonPressed() {
  if (!cancelMatchmakingButton || cancelMatchmakingButton->IsActive()) HandleCancelButtonClicked();
  return true;
}

}  // namespace game
