// The catalogue's events around the shop, balances and rewarded videos.
#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/telemetry/analytics/analytics_cache.h"
#include "game/telemetry/analytics/skad_network_helper.h"
#include "game/telemetry/hits/hit.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

namespace {

// "IAPStart", and "IAPSubscriptionStart" or "IAPSpecialOfferStart" for such a product.
void SendPurchaseStep(Hit& hit, std::string_view productId, const std::string& step,
                      std::optional<double> value = {}) {
  hit.Send("IAP" + step, value);
  // Subscriptions are tested first, so a product that is both is counted only as a subscription.
  // Both events share the parameters and the value.
  if (Upstairs<ServiceFacts>().IsSubscriptionId(productId)) {
    hit.Send("IAPSubscription" + step, value);
  } else if (Upstairs<ServiceFacts>().IsSpecialOfferId(productId)) {
    hit.Send("IAPSpecialOffer" + step, value);
  }
}

// False for a key that isn't reported.
bool AddItem(Hit& hit, std::string_view key, ItemSource source, std::string_view itemId) {
  // Uses the given item id, or the fallback when it is empty.
  auto itemOr = [itemId](std::string_view fallback) { return itemId.empty() ? fallback : itemId; };
  const PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  // For these currencies "item_type" holds the source; the branches below that set it use the key
  // itself.
  if (key == KEY_CURRENCY_SOFT || key == KEY_CURRENCY_HARD || key == KEY_CURRENCY_STORE_TOKENS) {
    hit.With("itemId", itemOr(key)).With("item_type", source);
  } else if (key == "FUEL" || key == "Mentor") {
    hit.With("itemId", itemOr(key)).With("item_type", key);
  } else if (key == KEY_CURRENCY_TECH_POINTS) {
    // Without a bike or a tech tree there is no fallback, and the item id is passed as it is, even
    // if empty.
    const TechTreeData* tree = bike ? bike->TechTree() : nullptr;
    hit.With("itemId", tree ? itemOr(tree->id) : itemId).With("item_type", key);
  } else if (key == KEY_SCORE_BIKE_REPUTATION) {
    hit.With("itemId", bike ? itemOr(bike->id) : itemId).With("item_type", key);
  } else if (key == KEY_CURRENCY_BIKE_RANK_TOKEN) {
    // The id is reported under both "bike_id" and "itemId", and no "item_type" is set.
    hit.With("bike_id", itemOr(key)).With("itemId", itemOr(key));
  } else if (key == "Booster") {
    // Any id other than the soft currency, an empty one included, is reported as the tech points
    // booster.
    hit.With("itemId",
             itemId == KEY_CURRENCY_SOFT ? KEY_BOOSTER_CURRENCY_SOFT : KEY_BOOSTER_CURRENCY_TECH_POINTS);
  } else {
    return false;
  }
  return true;
}

// The returned copy keeps the shared map alive after the temporary Hit is gone.
Hit OfVideo(AnalyticsHit::AdPlacement placement, std::string_view placementName) {
  return Hit::OfPlayer().With("placement", placement).With("ironsource_placement", placementName);
}

}  // namespace

// With returns a reference to the temporary Hit, which lives until the whole call is over, so it
// can be passed to SendPurchaseStep as a reference.
void AnalyticsHit::PurchaseIAPStart(std::string_view id) {
  SendPurchaseStep(Hit::OfPlayer().With("iap_id", id), id, "Start");
}

void AnalyticsHit::PurchaseIAPFailed(std::string_view productId, std::string_view errorContent) {
  SendPurchaseStep(Hit::OfPlayer().With("iap_id", productId).With("iap_error_reason", errorContent),
                   productId, "Fail");
}

// The price is the value of the general event and also of the subscription or special offer event,
// so adding up all of them would count it twice.
void AnalyticsHit::PurchaseIAPCompleted(std::string_view id, double value, std::string_view currencyCode) {
  SendPurchaseStep(Hit::OfPlayer().With("iap_id", id).With("iap_currency_code", currencyCode), id, "Success",
                   value);
}

// Doesn't check that this is the first purchase; the caller must know. The plain success event is
// not sent from here.
void AnalyticsHit::PurchaseIAPCompletedFirst(std::string_view id, double value,
                                             std::string_view currencyCode) {
  Hit::OfPlayer().With("iap_id", id).With("iap_currency_code", currencyCode).Send("IAPSuccessFirst", value);
}

void AnalyticsHit::SpecialOfferShown(std::string_view id, std::string_view offerId) {
  // The first event goes out on every showing, the one ending in "First" only until the id is
  // marked as shown. The mark depends on the product's id alone, so another offer with the same
  // product doesn't count as new.
  Hit hit = Hit::OfPlayer().With("iap_id", id).With("offer_id", offerId).Send("SpecialOfferShown", 0, id);
  if (AnalyticsHelper::IsSpecialOfferShown(id)) return;
  hit.Send("SpecialOfferShownFirst", 0, id);
  AnalyticsHelper::SpecialOfferShown(id);
}

void AnalyticsHit::SponsorBoxOpen(SponsorBoxState state) {
  Hit::OfPlayer().With("item_type", state).Send("SponsorBoxOpen", 0, Hit::NameOf(state));
}

void AnalyticsHit::CodeEntrySuccess() { Hit::OfPlayer().Send("CodeEntrySuccess"); }

void AnalyticsHit::CodeEntryFailed(CodeRedemptionResult result) {
  // A success is not a failure and sends nothing. Results other than the two named below are
  // reported as "Failed".
  if (result == CodeRedemptionResult::Success) return;
  const char* reason = result == CodeRedemptionResult::IncorrectCode    ? "IncorrectCode"
                       : result == CodeRedemptionResult::AlreadyClaimed ? "AlreadyClaimed"
                                                                        : "Failed";
  Hit::OfPlayer().Send("CodeEntrFailed", 0, reason);  // the statistics know it by this spelling
}

// The reported name differs from the method's name, so search for the text when tracing this
// event.
void AnalyticsHit::RerollTimerRanOut() { Hit::OfPlayer().Send("RerollTimerRefresh"); }
void AnalyticsHit::RerollBought() { Hit::OfPlayer().Send("RerollBought"); }
void AnalyticsHit::RerollAllItemsBought() { Hit::OfPlayer().Send("RerollAllItemsBought"); }
void AnalyticsHit::RerollSuccess() { Hit::OfPlayer().Send("RerollSuccess"); }

void AnalyticsHit::LootboxOpen(ItemSource source, const LootboxVisualDefinition& visual,
                               std::string_view analyticsRewards) {
  Hit::OfPlayer()
      .With("source", source)
      .With("lootbox_rewards", analyticsRewards)
      .With("LOOTBOX", visual.id)
      .Send("LootboxOpen", 0, Hit::NameOf(source));
}

// Sends one event per balance entry, named after the entry and with the amount as its value. All
// of them share the player's parameters.
void AnalyticsHit::ReportBalance() {
  // The balance is collected in a map of its own, so the amounts don't end up among the parameters
  // of each event.
  AnalyticsParameters balance;
  AnalyticsService::PlayerBalanceStats(balance);
  Hit hit = Hit::OfPlayer();
  // Entries must hold an int or a double, as std::get throws for any other type.
  for (const auto& [name, amount] : balance)
    hit.Send(name, std::holds_alternative<int>(amount) ? std::get<int>(amount) : std::get<double>(amount));
}

// Direction and key are both part of the event name: "FUEL" with -3 is sent as "CurrencyUsedFUEL"
// with the value 3. A change of 0 counts as gained.
void AnalyticsHit::InventoryModified(std::string_view key, int value, ItemSource source,
                                     std::string_view itemId, std::string_view currencyType) {
  Hit hit = Hit::OfPlayer().With("source", source);
  if (!currencyType.empty()) hit.With("currency_type", currencyType);
  // A key that AddItem doesn't know drops the whole event, not just the item's parameters.
  if (!AddItem(hit, key, source, itemId)) return;
  // The conversion to double comes before std::abs, since the absolute value of INT_MIN doesn't
  // fit an int.
  hit.Send((value < 0 ? "CurrencyUsed" : "CurrencyGained") + std::string(key),
           std::abs(static_cast<double>(value)));
}

void AnalyticsHit::VideoAdStarted(AdPlacement placement, std::string_view placementName) {
  OfVideo(placement, placementName).Send("VideoAdStarted");
}

void AnalyticsHit::VideoAdNotAvailable(AdPlacement placement, std::string_view placementName) {
  OfVideo(placement, placementName).Send("VideoAdNotAvailable");
}

// The event's value and info describe the reward, while the placement goes into the parameters.
void AnalyticsHit::VideoAdFinished(AdPlacement placement, std::string_view rewardName, int rewardAmount,
                                   std::string_view rewardPlacement) {
  OfVideo(placement, rewardPlacement).Send("VideoAdFinished", rewardAmount, rewardName);
  // The view is recorded before the check that follows, so a check that relies on the record takes
  // this video into account.
  AnalyticsHelper::AdViewed(Hit::NameOf(placement));
  SKAdNetworkHelper::CheckAdsViewed();
}

// The error code is given as text in the parameters and as a number in the event's value.
void AnalyticsHit::VideoAdFailure(AdPlacement placement, std::string_view placementName, int errorCode,
                                  std::string_view errorMessage) {
  OfVideo(placement, placementName)
      .With("error_code", std::to_string(errorCode))
      .With("error_message", errorMessage)
      .Send("VideoAdFailure", errorCode, errorMessage);
}

}  // namespace game
