#pragma once

#include <string_view>

#include "game/telemetry/clients/client_wrapper.h"
#include "platform/analytics/attribution_client.h"

namespace game {

// The second attribution client: knows events only by the tokens that the table "adjust_whitelisting" gives
// them, without parameters. Marketing group.
class AdjustWrapper : public ClientWrapper<AdjustWrapper> {
 public:
  static void InitializeSdk();
  static bool Running();

  static void TrackEvent(std::string_view eventId);
  static void TrackIAPEvent(double price, const std::string& currency, const std::string& transactionId);
  static void TrackAndroidSubscription(const std::string& price, const std::string& currency,
                                       const std::string& transactionId, const std::string& purchaseToken,
                                       const std::string& sku, const std::string& signature,
                                       const std::string& time);
  // Nothing calls it.
  static void TrackIOSSubscription(const std::string& price, const std::string& currency,
                                   const std::string& transactionId, const std::string& receipt,
                                   const std::string& salesRegion);

 private:
  static void Track(std::string_view eventId, AnalyticsParameters revenue);

  platform::AttributionClient client_{platform::AttributionClient::kSecond};
  engine::OrderedMap<std::string, std::string> tokens_;  // by event
  bool initialized_ = false;
};

}  // namespace game
