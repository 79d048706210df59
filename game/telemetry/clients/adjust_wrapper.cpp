/*
 * Maps the game's event ids to tokens and passes them to the second attribution client.
 * InitializeSdk has to run first: it starts the client and fills the token table, and until then
 * Running is false and nothing is tracked. Plain events and in-app purchases share one path
 * through Track, which looks the token up, while subscriptions need no token and go straight to
 * the client.
 */
#include "game/telemetry/clients/adjust_wrapper.h"

#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/telemetry/analytics/session_data.h"
#include "game/telemetry/clients/analytics_app_keys.h"
#include "game/telemetry/consents.h"

namespace game {

void AdjustWrapper::InitializeSdk() {
  AdjustWrapper* self = Instance();
  if (!self) return;
  // The exchange sets the flag and returns its old value, so the client starts only at the first
  // call. The token table below is rebuilt at every call and so follows the current tables.
  if (!std::exchange(self->initialized_, true))
    self->client_.Start(AnalyticsAppKeys::AdjustAppToken(), {{"environment", "production"}});
  self->tokens_.clear();
  // If the table lists an id twice, the first token is kept.
  for (const auto& entry : DataContext::Current().tables->adjustWhitelisting->whitelistedEvents)
    if (!self->tokens_.Contains(entry.id)) self->tokens_[entry.id] = entry.token;
}

bool AdjustWrapper::Running() { return Instance() && Instance()->initialized_ && Consents::AdjustEnabled(); }

void AdjustWrapper::Track(std::string_view eventId, AnalyticsParameters revenue) {
  // The table is only asked while the client runs with consent. An event without an entry, or with
  // an empty token, is dropped silently.
  const std::string* token = Running() ? Instance()->tokens_.Find(eventId) : nullptr;
  if (token && !token->empty()) Instance()->client_.TrackEvent(*token, std::move(revenue));
}

void AdjustWrapper::TrackEvent(std::string_view eventId) { Track(eventId, {}); }

void AdjustWrapper::TrackIAPEvent(double price, const std::string& currency,
                                  const std::string& transactionId) {
  Track("IAPSuccess", {{"revenue", price}, {"currency", currency}, {"transactionId", transactionId}});
}

// Tokens, signatures and receipts prove a purchase, so the log only learns that they were there.
void AdjustWrapper::TrackAndroidSubscription(const std::string& price, const std::string& currency,
                                             const std::string& transactionId,
                                             const std::string& purchaseToken, const std::string& sku,
                                             const std::string& signature, const std::string& time) {
  if (!Running()) return;
  // An empty price is sent as "0" and an empty time as the current Unix milliseconds. "signed" is
  // true only if both the signature and the purchase token are there.
  Instance()->client_.TrackSubscription(
      {{"price", price.empty() ? "0" : price},
       {"currency", currency},
       {"sku", sku},
       {"orderId", transactionId},
       {"signed", !signature.empty() && !purchaseToken.empty()},
       {"purchaseTime", time.empty() ? std::to_string(NowMillis()) : time}});
}

void AdjustWrapper::TrackIOSSubscription(const std::string& price, const std::string& currency,
                                         const std::string& transactionId, const std::string& receipt,
                                         const std::string& salesRegion) {
  if (!Running()) return;
  Instance()->client_.TrackSubscription({{"price", price},
                                         {"currency", currency},
                                         {"transactionId", transactionId},
                                         {"signed", !receipt.empty()},
                                         {"transactionDate", std::to_string(NowMillis())},
                                         {"salesRegion", salesRegion}});
}

}  // namespace game
