/*
 * Covers a row with its expire layer once all its cards have expired, and lets the player ask the
 * shop page to load afresh from there.
 */
#include "game/garage/shop/ui_shop_row_container.h"

#include <algorithm>

#include "game/garage/shop/shop_page.h"
#include "game/garage/shop/ui_shop_item.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(UIShopRowContainer);

void UIShopRowContainer::Expire() {
  expireLayer->SetActive(true);
  expireLayer->SetAsLastSibling();
}

void UIShopRowContainer::CheckForExpired() {
  const std::vector<UIShopItem*> cards = object().FindAllInChildren<UIShopItem>(true);
  const bool expired = std::ranges::all_of(
      cards, [](const UIShopItem* card) { return card->GetState() == UIShopItem::State::Expired; });
  // The test for all expired is also true of a row without cards, so an empty one is ruled out
  // here.
  if (!cards.empty() && expired) Expire();
}

void UIShopRowContainer::OnClick_Refresh() {
  auto* shop = PagesStack::Find<ShopPage>("SHOP");
  if (!shop) return;
  shop->RefreshOnNextPageLoad();
  shop->OnFocusGained(shop);
}

}  // namespace game
