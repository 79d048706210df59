// The part of AnalyticsService that tells the clients of purchases for real money.
#include <cmath>

#include "engine/core/json.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/telemetry/analytics/analytics_cache.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics/skad_network_helper.h"
#include "game/telemetry/analytics/store_product.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/clients/adjust_wrapper.h"
#include "game/telemetry/clients/apps_flyer_wrapper.h"
#include "game/telemetry/clients/leanplum_wrapper.h"

namespace game {

namespace {

// A receipt is three texts of JSON, one inside the other.
struct PurchaseReceipt {
  // Payload is JSON text in its turn: it is read as AndroidReceiptData, whose json field can be
  // read once more as AndroidReceiptInfo.
  FIELDS(PurchaseReceipt, Store, TransactionID, Payload)
  std::string Store, TransactionID, Payload;
};
// The json text is passed on to LeanplumWrapper exactly as it was read, next to its signature.
// Only a subscription has it parsed any further.
struct AndroidReceiptData {
  FIELDS(AndroidReceiptData, json, signature)
  std::string json, signature;
};
struct AndroidReceiptInfo {
  FIELDS(AndroidReceiptInfo, purchaseTime, purchaseToken, skuDetailsToken)
  int64_t purchaseTime = -1;  // Unix milliseconds
  // Both tokens go to Adjust as they are. If the text can't be read they are empty, and the time
  // is reported as "-1".
  std::string purchaseToken, skuDetailsToken;
};

// What can't be read is empty: the purchase is reported all the same.
template <class Record>
Record Read(std::string_view text) {
  Record record;
  // On failure a fresh Record replaces the one that FromJson worked on, so nothing of a failed
  // parse reaches the caller.
  return FromJson(text, record) ? record : Record();
}

void ReportSubscription(const StoreProduct& product, const PurchaseReceipt& receipt,
                        const AndroidReceiptData& proof) {
  double price = product.localizedPrice;
  AppsFlyerWrapper::TrackSubscription(product.storeId, price, platform::TextOf(price),
                                      product.isoCurrencyCode,
                                      {{"af_content_id", product.storeId}, {"af_content", product.type}});
  auto info = Read<AndroidReceiptInfo>(proof.json);
  // Adjust gets the price as a whole number of millionths: 4.99 becomes "4990000". Rounding
  // matters, because a product that lands just below the whole number would lose one unit if it
  // were cut off.
  AdjustWrapper::TrackAndroidSubscription(std::to_string(std::llround(price * 1e6)), product.isoCurrencyCode,
                                          receipt.TransactionID, info.purchaseToken, info.skuDetailsToken,
                                          proof.signature, std::to_string(info.purchaseTime));
}

}  // namespace

void AnalyticsService::PurchaseSuccessAnalytics(std::string_view shopItemId, const StoreProduct& product,
                                                bool isSubscription) {
  double price = product.localizedPrice;
  const std::string& currency = product.isoCurrencyCode;
  const PlayerData* player = DataContext::Current().player;
  // A count of 0 passes as well as 1, so the first purchase is recognised whether or not the
  // record has counted it yet. Without a player's record only the general hit below is sent.
  if (player && player->statistics.purchases.purchaseCount <= 1)
    AnalyticsHit::PurchaseIAPCompletedFirst(product.storeId, price, currency);
  AnalyticsHit::PurchaseIAPCompleted(product.storeId, price, currency);

  auto receipt = Read<PurchaseReceipt>(product.receipt);
  auto proof = Read<AndroidReceiptData>(receipt.Payload);
  LeanplumWrapper::TrackAndroidPurchase(price, currency, proof.json, proof.signature,
                                        {{"item", product.storeId}, {"currencyCode", currency}});
  if (isSubscription) {
    // Adjust hears of a purchase through one of the two branches, so a subscription isn't reported
    // to it as a single purchase too.
    ReportSubscription(product, receipt, proof);
  } else {
    AdjustWrapper::TrackIAPEvent(price, currency, receipt.TransactionID);
  }
  // Saving comes before the check, because CheckPurchaseTiers counts the stored purchases and
  // would otherwise miss this one until a later check.
  SavePurchase(shopItemId);
  SKAdNetworkHelper::CheckPurchases();
}

void AnalyticsService::SavePurchase(std::string_view itemId) {
  const PurchasesData* shop = DataContext::Current().Shop();
  // A missing shop or an unknown id doesn't stop the saving: the purchase is stored with tier -1,
  // which CheckPurchaseTiers passes over.
  const PurchasesItem* item = shop ? shop->FindItemById(itemId) : nullptr;
  AnalyticsHelper::SavePurchase(
      {NowMillis(), std::string(itemId), item ? item->priceData.IAPAppStorePriceTier : -1});
}

}  // namespace game
