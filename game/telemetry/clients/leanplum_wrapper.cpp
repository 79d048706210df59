/*
 * Runs the engagement client and answers questions about remote variables. InitializeSdk creates
 * the client, registers the shipped defaults and starts it with the stored user id; tracking calls
 * do nothing until it has started. GetVariable works at any time, since it falls back on the same
 * defaults while there is no running client.
 */
#include "game/telemetry/clients/leanplum_wrapper.h"

#include <climits>
#include <cmath>

#include "engine/core/log.h"
#include "game/data/data_constants.h"
#include "game/foundation/exceptions.h"
#include "game/foundation/flags.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/clients/analytics_app_keys.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

using platform::EngagementClient;

namespace {

constexpr int DEFAULT_SKAD_LIMIT_VALUE = INT_MAX;  // never reached

EngagementClient::Table FlagsLeftAsTheyAre() {
  EngagementClient::Table flags;
  // One entry for each known flag, so a flag added to Flags appears here without a change.
  for (const std::string& name : Flags::FlagNames()) flags[name] = "-1";
  return flags;
}

// Every remote variable, as the game is shipped with it.
const OrderedMap<std::string, EngagementClient::Variable>& Defaults() {
  // Built at the first call and kept until the program ends, so GetVariable can return references
  // into it. A name has to be listed here to be found, because InitializeSdk registers exactly
  // these entries with the client.
  static const OrderedMap<std::string, EngagementClient::Variable> defaults = {
      {"PLAYERJOURNEY_GROUP", "empty"},
      {"RF_TARGET_GROUP", "empty"},
      {"TARGETABLE_OFFER_GROUP", "empty"},
      {"VIDEO_AD_REWARD", 0},
      {"SKAD_TIME_HOURS", 0},
      {"SKAD_SESSIONS", DEFAULT_SKAD_LIMIT_VALUE},
      {"SKAD_SESSION_LENGTH", DEFAULT_SKAD_LIMIT_VALUE},
      {"SKAD_LOW_PURCHASES", DEFAULT_SKAD_LIMIT_VALUE},
      {"SKAD_HIGH_PURCHASES", DEFAULT_SKAD_LIMIT_VALUE},
      {"SKAD_LOW_PURCHASE_MAX_TIER", 0},
      {"SKAD_HIGH_PURCHASE_MIN_TIER", DEFAULT_SKAD_LIMIT_VALUE},
      {"SKAD_LTV", DEFAULT_SKAD_LIMIT_VALUE},
      {"SKAD_ADS_VIEWED", DEFAULT_SKAD_LIMIT_VALUE},
      {"SKAD_REPUTATION", DEFAULT_SKAD_LIMIT_VALUE},
      {"SKAD_MIN_TIME_BETWEEN_SESSIONS", MIN_TIME_BETWEEN_SESSIONS},
      {"MATCHMAKING_GROUP", DEFAULT_MATCHMAKING_GROUP},
      {KEY_NETWORK_TIMEOUT, DEFAULT_NETWORK_TIMEOUT},
      {"NETWORK_RETRY_COUNT", DEFAULT_NETWORK_RETRY_COUNT},
      {"PVP_TUTORIAL_TRACK", DEFAULT_PVP_TUTORIAL_TRACK},
      {"PVP_RACES_BEFORE_REP_FTUE", DEFAULT_PVP_RACES_REP_FTUE},
      {"BACKGROUND_REFRESH_TIME", DEFAULT_BACKGROUND_REFRESH_TIME},
      {"GAME_FLAGS", FlagsLeftAsTheyAre()}};
  return defaults;
}

}  // namespace

// Null in three cases: there is no wrapper, no client was created yet, or the client hasn't
// started. Running rests on this, so the methods that check it first can use the result without a
// null check.
EngagementClient* LeanplumWrapper::Client() {
  LeanplumWrapper* self = Instance();
  return self && self->client_ && self->client_->HasStarted() ? &*self->client_ : nullptr;
}

void LeanplumWrapper::SetUserId(std::string userId) {
  if (Instance()) Instance()->userId_ = std::move(userId);
}

void LeanplumWrapper::InitializeSdk() {
  LeanplumWrapper* self = Instance();
  // A running client is left alone. One that was created but hasn't started is replaced by the
  // emplace below.
  if (!self || Running()) return;
  EngagementClient& client = self->client_.emplace(
      self->host_,
      EngagementClient::Settings{Upstairs<BackendCalls>().ServerAddress(), AnalyticsAppKeys::LeanplumAppId(),
                                 AnalyticsAppKeys::LeanplumAppKey(), AnalyticsAppKeys::LeanplumAppVersion()});
  // The variables and the callback are in place before Start, so that an answer finds every name
  // registered and somebody listening.
  for (const auto& [name, value] : Defaults()) client.Define(name, value);
  client.variablesChangedAndNoDownloadsPending = [self] {
    // Set before the service is told, so that code reached by the call already finds the flag
    // true.
    self->variablesLoaded_ = true;
    AnalyticsService::VariablesChanged();
  };
  // The stored id is handed over here, so SetUserId has to come before InitializeSdk to count for
  // this start.
  client.Start(self->userId_);
}

void LeanplumWrapper::TrackEvent(const AnalyticsEvent& event) {
  if (!Running()) return;
  // An event with info and data but no value is logged and dropped. A value of 0 is enough to let
  // it pass, because only a missing one counts.
  if (!event.value && !event.strValue.empty() && event.data)
    return Log::Error("LeanplumWrapper",
                      "Not a valid analytics format, if you need info and data, include value too");
  Client()->Track(event.eventId, event.value, event.strValue, event.data);
}

void LeanplumWrapper::SetUserAttributes(AnalyticsParameters attributes) {
  if (Running()) Client()->SetUserAttributes(std::move(attributes));
}

void LeanplumWrapper::TrackAndroidPurchase(double price, const std::string& currency,
                                           const std::string& androidPurchaseJson,
                                           const std::string& androidPurchaseSignature,
                                           AnalyticsParameters modifiedParams) {
  // The store price goes out in millionths of the currency unit: 4.99 becomes 4990000. It is
  // rounded, not cut off, because a decimal price as a double can lie slightly below its true
  // value.
  if (Running())
    Client()->TrackStorePurchase("Purchase", std::llround(price * 1e6), currency, androidPurchaseJson,
                                 androidPurchaseSignature, std::move(modifiedParams));
}

void LeanplumWrapper::TrackIOSPurchase(const std::string& item, double price, const std::string& currency) {
  if (Running()) Client()->TrackPurchase("Purchase", price, currency, {{"item", item}});
}

void LeanplumWrapper::RegisterForRemoteNotifications() {
  if (Running()) Client()->RegisterForRemoteNotifications();
}

const LeanplumWrapper::Variable& LeanplumWrapper::GetVariable(std::string_view id) {
  // While the client runs, its current value counts, otherwise the shipped one. An unknown name
  // throws instead of giving an empty value, so a misspelt id shows at once.
  const Variable* variable = Running() ? Client()->Find(id) : Defaults().Find(id);
  if (!variable) throw NotFoundException("there is no remote variable " + std::string(id));
  return *variable;
}

void LeanplumWrapper::ForceContentUpdate() {
  if (Running()) Client()->ForceContentUpdate();
}

}  // namespace game
