#include "game/services/true_record.h"

#include "game/backend/player_data_service.h"
#include "game/data/rewards/lootbox.h"
#include "game/foundation/scenes/ui_observables.h"

namespace game {

void TrueRecord::Load() { task_Load(*NetworkClient::Instance()); }

void TrueRecord::Confirm(const LootboxReward& booked) {
  if (booked.currencies.empty()) Load();
}

Routine TrueRecord::task_Load(RunsOn host) {
  co_await PlayerDataService::Async_GetPlayerData(host);
  UIObservables::Refresh();
}

}  // namespace game
