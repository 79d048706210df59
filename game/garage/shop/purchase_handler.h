#pragma once

#include <optional>

#include "engine/core/routine.h"
#include "game/foundation/busy_scope.h"
#include "game/services/purchase_handler.h"

namespace game {

// Takes every purchase from the tap to the goods: asks, charges, reports it to the PurchasesService, and
// shows what the player gets, one thing after another. One purchase at a time for the whole game.
class PurchaseHandler : public IPurchaseHandler {
 public:
  engine::Component& RoutineHost() const;

  void ShowLoginNag() override;
  void ShowPurchaseFailedPopup(const std::string& errorContent, const std::string& productId) override;
  void CloseShopLootbox() override;
  void SetFullScreenBusyIndicator(bool active) override;
  void BuyItem(const PurchasesItem& shopItem, const std::string& priceString) override;
  void OnPurchaseComplete() override;
  std::string GetLootboxVisual(const std::string& id) override;
  void HandlePurchaseResponse(const std::string& id, const PurchaseResponse& purchaseContent, Action cb_Claim,
                              Action cb_PurchaseComplete,
                              const OngoingPurchaseItem& currentPurchase) override;
  void HandleUnfinishedPurchase(const UnfinishedPurchase& unfinishedPurchase, Action cb_Claim,
                                Action cb_PurchaseComplete) override;
  void Reset() override;

  static ItemSource GetAnalyticsSource(const PurchasesItem& item);
  static ItemSource ParseAnalyticsSourceFromId(std::string_view shopItemId);
  static std::string ParseItemId(const PurchasesItem& item);  // what the item is called in the statistics

 private:
  struct Goods {
    LootboxReward rewards;
    std::string lootboxVisual, lootboxTitle;  // no box without a visual
    ItemSource source = ItemSource::Undefined;
    std::string sourceItemId, currencyType;
    int price = 0;
  };

  void cb_AcceptedPurchase(const PurchasesItem& item);
  void PurchaseIngame(const PurchasesItem& item);
  void OnFailure();
  engine::Routine task_FinishPurchase(Goods goods, Action cb_Claim, Action cb_PurchaseComplete);

  std::optional<BusyScope> busy_;
  engine::Routine finishing_;
};

}  // namespace game
