/*
 * Passes the events on the whitelist to the first attribution client and turns their values into
 * texts. InitializeSdk loads the whitelist and sets the session clock, then StartTracking starts
 * the client and may report a login. A subscription is packed into an ordinary event and takes the
 * same path, so it too is dropped unless "af_subscription" is on the list.
 */
#include "game/telemetry/clients/apps_flyer_wrapper.h"

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/tables.h"
#include "game/telemetry/analytics/session_data.h"
#include "game/telemetry/clients/analytics_app_keys.h"
#include "game/telemetry/consents.h"

namespace game {

namespace {
constexpr int kSecondsBetweenSessions = 300;
}

void AppsFlyerWrapper::SetUserId(std::string userId) {
  if (Instance()) Instance()->client_.SetUserId(std::move(userId));
}

void AppsFlyerWrapper::InitializeSdk() {
  AppsFlyerWrapper* self = Instance();
  if (!self) return;
  // Only the first call sets the session clock. The whitelist is replaced each time.
  if (!std::exchange(self->appsFlyerInitialized_, true)) self->sessionStartTime_ = NowMillis();
  self->whitelistedEvents_ = DataContext::Current().tables->appsflyerWhitelisting->whitelistedEvents;
}

bool AppsFlyerWrapper::Running() {
  return Instance() && Instance()->appsFlyerInitialized_ && Consents::AppsflyerEnabled();
}

void AppsFlyerWrapper::StartTracking() {
  if (!Running()) return;
  Instance()->client_.Start(AnalyticsAppKeys::AppsflyerDevKey(),
                            {{"app", AnalyticsAppKeys::AppsflyerPackageName()},
                             {"secondsBetweenSessions", kSecondsBetweenSessions}});
  Instance()->TrackSessionStart();
}

void AppsFlyerWrapper::TrackSessionStart() {
  // A login needs more than 300 * 1000 = 300000 ms since the last mark: after 300000 ms nothing is
  // sent, after 300001 it is. A start soon after InitializeSdk therefore reports none.
  if (NowMillis() - sessionStartTime_ <= kSecondsBetweenSessions * 1000) return;
  sessionStartTime_ = NowMillis();
  client_.TrackEvent("af_login");
}

void AppsFlyerWrapper::TrackEvent(const AnalyticsEvent& event) {
  AppsFlyerWrapper* self = Instance();
  if (!Running() || !Contains(self->whitelistedEvents_, event.eventId)) return;
  // Only the first finished race gets through. The flag is set after the consent and whitelist
  // checks, so a race that they stop doesn't use up the one chance.
  if (event.eventId == "RaceFinishCommon" && std::exchange(self->hasRaced_, true)) return;
  AnalyticsParameters values;
  if (event.value) values["value"] = platform::TextOf(*event.value);
  if (!event.strValue.empty()) values["info"] = event.strValue;
  // Entries are written last, so one named "value" or "info" replaces the text set above.
  if (event.data)
    for (const auto& [name, value] : *event.data) values[name] = platform::TextOf(value);
  self->client_.TrackEvent(event.eventId, std::move(values));
}

void AppsFlyerWrapper::TrackSubscription(const std::string& productId, double priceDouble,
                                         const std::string& priceString, const std::string& currency,
                                         AnalyticsParameters appsflyerParams) {
  appsflyerParams["af_currency"] = currency;
  appsflyerParams["af_revenue"] = priceString;
  TrackEvent({"af_subscription", priceDouble, productId, platform::Share(std::move(appsflyerParams))});
}

}  // namespace game
