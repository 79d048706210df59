#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/backend/requests/service_base.h"
#include "game/data/rewards/shop.h"
#include "game/services/purchase_handler.h"
#include "platform/store/store.h"

namespace game {

// The shop behind its screens: the catalogue and its rerolls (purchases_service.cpp), purchases and their
// claims (purchase_flow.cpp), and the device's store for real money (store_purchases.cpp).
class PurchasesService : public Service<PurchasesService>, private platform::Store::Listener {
 public:
  enum class State { Undefined, Uninitialized, Initializing, Initialized };
  using StoreItem = platform::Store::Product;

  static constexpr const char* PURCHASE_HC_IDENTIFIER = "purchase_hc";  // in the ids of gold packs

  explicit PurchasesService(NetworkClient& client);
  ~PurchasesService() override;

  // --- the catalogue. Each answer replaces it whole, so screens keep copies of their items.
  static engine::Routine Async_GetShopData(RunsOn host);
  static void RefreshShopData();
  static bool ShopNeedsRefresh();  // true once after each RefreshShopData
  // An offer has ended since the last answer, or the player's best bike is of a higher tier, and packs have
  // grown with it.
  static bool Outdated();
  static game::PurchasesData* PurchasesData();          // null before the first answer
  static PurchasesItem* FindItem(std::string_view id);  // null when the catalogue has none, or is none yet
  static bool NewOffersSeen();                          // those of today's token store
  static void LookAtNewOffers();
  static bool ShopQueried() { return Instance() && Instance()->shopQueried_; }
  static std::optional<SpecialOfferGroups> GetSpecialOfferGroups();
  static bool IsSubscriptionId(std::string_view id) { return id.find("subscription") != id.npos; }
  static bool IsSpecialOfferId(std::string_view id) { return id.find(PURCHASE_HC_IDENTIFIER) == id.npos; }
  // New offers for a block: paid for (no flag), because its time has run out (keepRerollCount), or because
  // all are sold (both). The callback always runs: with the new block, or with null when there is none. After
  // a refusal the player's record is loaded again, which takes back what the game has charged.
  static void Reroll(const std::string& blockId, std::function<void(const PurchasesBlock*)> callback,
                     bool keepRerollCount, bool increaseOffset);

  // --- purchases
  static inline OngoingPurchaseItem CurrentPurchaseItem;
  static const PurchasesItem* GetActiveShopItem() {  // null between purchases
    return CurrentPurchaseItem.shopItem ? &*CurrentPurchaseItem.shopItem : nullptr;
  }
  static bool PurchaseInProgress() { return CurrentPurchaseItem.status == PurchaseStatus::InProgress; }
  static bool LastPurchaseFailed() { return CurrentPurchaseItem.status == PurchaseStatus::Failed; }
  static IPurchaseHandler& PurchaseHandler() { return Upstairs<IPurchaseHandler>(); }
  // The handler has charged the price, and given what needs no claim.
  static void PurchaseVirtualCurrencyItem(const std::string& itemId, const std::string& sourceItemId);
  static void GetFreeItem(const std::string& itemId);  // the caller gives the contents
  // Shows and claims what an earlier run left unfinished, and takes it out of the player's record. False,
  // with nothing done, while there is no store or another purchase is in progress.
  static bool ClaimUnfinishedPurchase(UnfinishedPurchase purchase);
  static engine::Routine Async_ClaimPurchase(RunsOn host, std::string productId, std::string transactionId,
                                             std::function<void()> callback = {});
  static void ClearCurrentPurchase();  // the game starts anew

  // --- the device's store
  static void Initialize();
  static inline State InitState = State::Uninitialized;
  static bool Initialized() { return InitState == State::Initialized; }
  static bool IsInitializing() { return InitState == State::Initializing; }
  static std::string BundleId();
  static void PurchaseStoreItem(const PurchasesItem& item, ItemSource analyticsSource);
  static std::string GetRealMoneyPrice(std::string_view productId);  // "" when the store doesn't sell it
  static std::string StripBundleId(std::string id);
  static std::string GetShopItemIdByProductId(const std::string& productId);
  static std::string GetShopItemNameByProductId(const std::string& productId);  // nothing calls it

 private:
  static void QueryShop(const std::optional<SpecialOfferGroups>& groups);
  void TakeCatalogue(game::PurchasesData data);

  static engine::Routine task_PurchaseItem(RunsOn host, std::string id, std::optional<StoreItem> product);
  static void ReportPurchase(const std::string& id, const PurchaseResponse& answer,
                             const std::optional<StoreItem>& product);
  static void FinishReport(const std::string& id, const PurchaseResponse& answer,
                           const std::optional<StoreItem>& product);
  // What the handler calls once it has shown the goods.
  static std::function<void()> ClaimOf(const std::string& itemId, const std::string& transactionId);
  static void PurchaseComplete();
  static void OnFailure(const std::string& productId, const std::string& errorContent);

  engine::Routine task_Initialize();
  void OnStoreInitialized() override;
  void OnStoreInitializeFailed(platform::Store::Failure reason) override;
  void OnPurchased(const StoreItem& product) override;
  void OnPurchaseFailed(const StoreItem& product, platform::Store::Failure reason) override;

  static inline bool shopDataNeedsToRefresh_ = false;

  std::optional<game::PurchasesData> purchasesData_;
  int64_t firstEnd_ = 0;  // of its offers; 0 when none ends
  int tier_ = 0;          // of the player's best bike when it was asked for
  bool shopQueried_ = false;
  std::optional<std::vector<std::string>> iapIds_;
  Ref<platform::Store> store_;
  engine::Routine initialization_;
};

}  // namespace game
