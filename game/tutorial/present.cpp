/*
 * Finds an item of the shop, hands its contents to the rewards handler, claims it as free and
 * opens its box.
 */
#include "game/tutorial/present.h"

#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/rewards/shop.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/purchases_service.h"

namespace game {

bool GivePresent(const char* itemId, ItemSource source, std::function<void()> onClosed) {
  const PurchasesItem* item = PurchasesService::FindItem(itemId);
  if (!item) return false;
  // The handler and the box are given this same value, so what is granted and what is shown agree.
  const LootboxReward contents = item->contents.GetAsLootboxReward();
  LootboxRewardsHandler::Hook_GivePurchaseContents(contents, source, itemId, "");
  PurchasesService::GetFreeItem(itemId);
  LootboxController::SetupLootbox(contents, "LOOTBOX_MEDIUM", source, std::move(onClosed));
  return true;
}

}  // namespace game
