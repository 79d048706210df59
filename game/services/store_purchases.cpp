// The shop's way to the device's store.
#include <algorithm>

#include "engine/core/build_settings.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/requests/network_client.h"
#include "game/data/find.h"
#include "game/foundation/device/background_helper.h"
#include "game/foundation/log.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/purchases_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

using platform::Store;

std::string PurchasesService::BundleId() { return engine::BuildSettings::Get("applicationId"); }

void PurchasesService::Initialize() {
  if (!Instance()) return;
  Instance()->initialization_.Stop();  // it waited for answers that a reload has dropped
  Instance()->initialization_ = Instance()->task_Initialize();
}

// Waits for the assets, the product ids and the catalogue, and then opens the store. InitState
// changes only after these waits, so Initialize can stop a waiting run and begin anew without
// finding the state at Initializing.
Routine PurchasesService::task_Initialize() {
  co_await Until(DataAssetService::AssetsReady);
  if (Initialized() || IsInitializing()) co_return;
  std::string url = Url("/api/store/iaps");
  Get<std::vector<std::string>>(url, NetworkErrorCodes::IAPQuery,
                                [](const std::vector<std::string>& ids) { Instance()->iapIds_ = ids; });
  // The catalogue comes before the store opens, because OnPurchased uses it to match a product to
  // its shop item.
  co_await Async_GetShopData(RoutineHost());
  // An optional tells "no answer yet" from an empty list, which also ends the wait.
  auto productsKnown = [this] { return iapIds_.has_value(); };
  co_await Until(productsKnown);

  // The store knows products by their full ids: with the bundle "app.id", "gold" becomes
  // "app.id.gold". An empty id would leave a bare prefix and is skipped.
  std::vector<std::string> products;
  for (const std::string& id : *iapIds_)
    if (!id.empty()) products.push_back(BundleId() + "." + id);
  InitState = State::Initializing;
  if (!store_) store_ = RoutineHost().object().Add<Store>();
  store_->Initialize(std::move(products), *this);
}

void PurchasesService::OnStoreInitialized() {
  InitState = State::Initialized;
  Log::log("the store is open", Log::LogType::Shop);
}

// The game goes on with a closed store, and says so when somebody wants to pay.
void PurchasesService::OnStoreInitializeFailed(Store::Failure reason) {
  // InitState doesn't become Initialized, and by that PurchaseStoreItem knows that it must refuse.
  Log::Warning("PurchasesService",
               "the store doesn't open: " + engine::TextOf(engine::TypeOf<Store::Failure>(), &reason));
}

void PurchasesService::PurchaseStoreItem(const PurchasesItem& item, ItemSource analyticsSource) {
  // Items for virtual currency are left alone without any message, as they go through
  // PurchaseVirtualCurrencyItem.
  if (item.PriceType() != PurchasesItem::PriceTypeEnum::RealMoney) return;
  const std::string& key = item.priceData.currencyKey;
  if (!Initialized())
    return OnFailure(key, LocalizationHelper::Find("POPUP_SHOP_ERROR_CONTENT_INIT_IN_PROGRESS"));
  // The sources are noted before the store is asked, since its answer comes later and names only
  // the product.
  CurrentPurchaseItem.status = PurchaseStatus::InProgress;
  CurrentPurchaseItem.secondarySource = analyticsSource;
  CurrentPurchaseItem.source = ItemSource::IAP;
  PurchasesService& service = *Instance();
  // The key in the catalogue has no bundle id, so it is put in front, just as in task_Initialize.
  const Store::Product* product = service.store_->Find(BundleId() + "." + key);
  if (!product || !product->available)
    return OnFailure(key, LocalizationHelper::Find("POPUP_SHOP_ERROR_CONTENT_INVALID_ID"));
  // Set before the purchase starts, so that it stands when the store answers. OnPurchaseFailed
  // clears it.
  CurrentPurchaseItem.awaitedProduct = product->id;
  Log::log("the store is asked for " + product->id, Log::LogType::Shop);
  // The store's own screens may keep the game in the background for long.
  BackgroundHelper::OnIgnoreBackgroundCheck.Add(&service, [] { return true; });
  service.store_->InitiatePurchase(product->id);
  AnalyticsHit::PurchaseIAPStart(product->id);
}

void PurchasesService::OnPurchased(const Store::Product& product) {
  // Set here too, because a purchase from an earlier run can arrive without PurchaseStoreItem
  // having been called.
  CurrentPurchaseItem.status = PurchaseStatus::InProgress;
  task_PurchaseItem(RoutineHost(), GetShopItemIdByProductId(product.id), product);
}

void PurchasesService::OnPurchaseFailed(const Store::Product& product, Store::Failure reason) {
  CurrentPurchaseItem.awaitedProduct.clear();
  CurrentPurchaseItem.status = PurchaseStatus::Failed;
  // A player who has cancelled knows it, so the purchase just ends. Other reasons are reported as
  // a payment error.
  if (reason == Store::Failure::UserCancelled) return PurchaseComplete();
  OnFailure(product.id, LocalizationHelper::Find("SHOP_ERROR_PAYMENT"));
}

// Takes the id without the bundle id, as the catalogue has it.
std::string PurchasesService::GetRealMoneyPrice(std::string_view productId) {
  if (!Instance() || !Instance()->store_ || productId.empty()) return "";
  const Store::Product* product = Instance()->store_->Find(BundleId() + "." + std::string(productId));
  std::string price = product ? product->localizedPrice : "";
  constexpr std::string_view kNoBreakSpace = "\u00A0";
  for (size_t at = price.find(kNoBreakSpace); at != price.npos; at = price.find(kNoBreakSpace, at))
    price.replace(at, kNoBreakSpace.size(), " ");
  return price;
}

std::string PurchasesService::StripBundleId(std::string id) {
  const std::string prefix = BundleId() + ".";
  // With the bundle "app.id", "app.id.gold" becomes "gold", and an id without the prefix stays as
  // it is. The prefix holds at least the dot; an empty one would be found forever.
  for (size_t at = id.find(prefix); at != id.npos; at = id.find(prefix, at)) id.erase(at, prefix.size());
  return id;
}

// A shop item's id can differ from its product's, so the item is looked up by currencyKey. Without
// a catalogue or a match, the stripped product id itself is returned.
std::string PurchasesService::GetShopItemIdByProductId(const std::string& productId) {
  std::string id = StripBundleId(productId);
  if (game::PurchasesData* data = PurchasesData())
    for (const PurchasesItem* item : data->FindRealMoneyItems())
      if (item->priceData.currencyKey == id) return item->id;
  return id;
}

std::string PurchasesService::GetShopItemNameByProductId(const std::string& productId) {
  std::string id = GetShopItemIdByProductId(productId);
  if (game::PurchasesData* data = PurchasesData())
    for (const PurchasesItem* item : data->FindRealMoneyItems())
      if (item->id == id) return item->label;
  return "";
}

}  // namespace game
