/*
 * Prepares the shop whenever its page gets focus: it marks the tabs if the offers are out of date,
 * activates the current tab and starts claiming purchases left unfinished. Requests to focus a
 * block are passed to the tab that holds it.
 */
#include "game/garage/shop/shop_page.h"

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/services/purchases_service.h"

namespace game {

COMPONENT(ShopPage);

void ShopPage::OnFocusGained(Page* prevPage) {
  MainViewPage::OnFocusGained(prevPage);
  CheckIfShopNeedsToRefresh();
  shopTabs->ActivateTab(shopTabs->CurrentTab());
  // Coming back to the page must not start a second round beside one still running.
  if (claiming_.Done()) claiming_ = task_ClaimUnfinishedPurchases();
}

void ShopPage::CheckIfShopNeedsToRefresh() {
  if (PurchasesService::ShopNeedsRefresh()) RefreshOnNextPageLoad();
}

void ShopPage::RefreshOnNextPageLoad() {
  for (const ShopTabs::TabConfig& tab : shopTabs->tabs) tab.tabView->RefreshOnNextPageLoad();
}

// The first tab with the block wins and is activated only if it isn't current; an unknown block
// changes nothing.
void ShopPage::SetFocus(MenuRedirect::ShopFocusType focusType) {
  const std::string_view blockId = MenuRedirect::GetShopBlockIdByFocusType(focusType);
  for (const ShopTabs::TabConfig& tab : shopTabs->tabs)
    for (const PurchasesBlock& block : ShopTabViewBase::FindBlocksByTab(tab.tabView->TabId())) {
      if (block.id != blockId) continue;
      const ShopTabs::TabType type = tab.button->type;
      if (type != CurrentTab()) shopTabs->ActivateTab(type);
      return tab.tabView->SetFocus(focusType);
    }
}

Routine ShopPage::task_ClaimUnfinishedPurchases() {
  const PlayerData* player = PlayerDataService::PlayerData();
  while (player && !player->unfinishedPurchases.empty()) {
    auto free = [] { return PurchasesService::Initialized() && !PurchasesService::PurchaseInProgress(); };
    co_await Until(free);
    // Read again, because the record may have changed during the wait.
    player = PlayerDataService::PlayerData();
    if (player && !player->unfinishedPurchases.empty())
      PurchasesService::ClaimUnfinishedPurchase(player->unfinishedPurchases[0]);
  }
}

}  // namespace game
