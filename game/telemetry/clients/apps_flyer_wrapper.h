#pragma once

#include <vector>

#include "game/telemetry/clients/client_wrapper.h"
#include "platform/analytics/attribution_client.h"

namespace game {

// The first attribution client: gets the events that the table "af_whitelisting" names, with all values as
// texts. Marketing group.
class AppsFlyerWrapper : public ClientWrapper<AppsFlyerWrapper> {
 public:
  static void SetUserId(std::string userId);
  static void InitializeSdk();
  static bool Running();
  static void StartTracking();

  static void TrackEvent(const AnalyticsEvent& event);
  static void TrackSubscription(const std::string& productId, double priceDouble,
                                const std::string& priceString, const std::string& currency,
                                AnalyticsParameters appsflyerParams);

 private:
  void TrackSessionStart();

  platform::AttributionClient client_{platform::AttributionClient::kFirst};
  std::vector<std::string> whitelistedEvents_;
  int64_t sessionStartTime_ = 0;  // Unix milliseconds
  bool appsFlyerInitialized_ = false, hasRaced_ = false;
};

}  // namespace game
