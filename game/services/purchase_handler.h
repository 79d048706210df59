#pragma once

#include <functional>
#include <optional>
#include <string>

#include "game/data/rewards/shop.h"
#include "game/foundation/calls/upstairs.h"

namespace game {

enum class PurchaseStatus { Undefined, InProgress, Completed, Failed };

// The purchase under way, from the tap to the goods.
struct OngoingPurchaseItem {
  PurchaseStatus status = PurchaseStatus::Undefined;
  ItemSource secondarySource = ItemSource::Undefined, source = ItemSource::Undefined;
  std::string sourceItemId, currencyType;
  std::optional<PurchasesItem> shopItem;  // as the player saw it; none for what an earlier run has left
  std::string awaitedProduct;             // of the device's store, where he has just gone to pay for it
};

// The game's side of every purchase: asks the player, charges him, and shows what he gets. Whoever sells
// something says PurchasesService::PurchaseHandler().BuyItem(item, priceText).
// PurchaseHandler answers, in garage/shop/purchase_handler.h.
struct IPurchaseHandler {
  using Action = std::function<void()>;
  virtual ~IPurchaseHandler() = default;

  virtual void ShowLoginNag() {}
  virtual void ShowPurchaseFailedPopup(const std::string& /*errorContent*/,
                                       const std::string& /*productId*/) {}
  virtual void CloseShopLootbox() {}
  virtual void SetFullScreenBusyIndicator(bool /*active*/) {}
  // Ignored while another purchase is in progress. The item is copied; its cb_PurchaseEnded runs at the end,
  // also after a failure: ask PurchasesService::LastPurchaseFailed.
  virtual void BuyItem(const PurchasesItem& /*shopItem*/, const std::string& /*priceString*/) {}
  virtual void OnPurchaseComplete() {}
  virtual std::string GetLootboxVisual(const std::string& /*id*/) { return ""; }
  // Both show the goods and then call the two actions, in this order.
  virtual void HandlePurchaseResponse(const std::string& /*id*/, const PurchaseResponse&, Action claim,
                                      Action complete, const OngoingPurchaseItem&) {
    claim();
    complete();
  }
  virtual void HandleUnfinishedPurchase(const UnfinishedPurchase&, Action claim, Action complete) {
    claim();
    complete();
  }
  virtual void Reset() {}  // the game starts anew: what was being shown is gone
};

}  // namespace game
