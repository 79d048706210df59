#pragma once

#include "engine/core/routine.h"
#include "game/garage/shop/shop_tabs.h"
#include "game/ui/page.h"

namespace game {

// The tab "SHOP" of the main menu.
class ShopPage : public MainViewPage {
 public:
  FIELDS_OF(ShopPage, MainViewPage, shopTabs)
  Ref<ShopTabs> shopTabs;

  ShopTabs::TabType CurrentTab() const { return shopTabs->CurrentTab(); }
  void OnFocusGained(Page* prevPage) override;
  void CheckIfShopNeedsToRefresh();
  void RefreshOnNextPageLoad();
  // Opens the tab with that block, and scrolls to it as soon as it stands there.
  void SetFocus(MenuRedirect::ShopFocusType focusType);

 private:
  engine::Routine task_ClaimUnfinishedPurchases();
  engine::Routine claiming_;
};

}  // namespace game
