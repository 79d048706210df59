#include "game/services/true_record.h"

#include "game/backend/player_data_service.h"
#include "game/data/rewards/lootbox.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/services/purchases_service.h"

namespace game {

void TrueRecord::Load() {
  if (!load_.Running()) load_ = task_Load(*NetworkClient::Instance());
}

void TrueRecord::Confirm(const LootboxReward& booked) {
  if (booked.currencies.empty()) Load();
}

Routine TrueRecord::task_Load(RunsOn host) {
  // What a box brings is given while it is shown, and booked afterwards.
  auto free = [] { return !PurchasesService::PurchaseInProgress(); };
  co_await Until(free);
  co_await PlayerDataService::Async_GetPlayerData(host);
  UIObservables::Refresh();
}

}  // namespace game
