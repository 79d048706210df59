#pragma once

#include <optional>

#include "game/telemetry/clients/client_wrapper.h"
#include "platform/analytics/engagement_client.h"

namespace game {

// The engagement client: gets every event and the player's attributes, and brings the remote variables. It
// has no consent group.
class LeanplumWrapper : public ClientWrapper<LeanplumWrapper> {
 public:
  using Variable = platform::EngagementClient::Variable;

  explicit LeanplumWrapper(engine::Component& host) : host_(host) {}

  static void SetUserId(std::string userId);  // for the start
  static void InitializeSdk();
  static bool Running() { return Client() != nullptr; }

  static void TrackEvent(const AnalyticsEvent& event);
  static void SetUserAttributes(AnalyticsParameters attributes);
  static void TrackAndroidPurchase(double price, const std::string& currency,
                                   const std::string& androidPurchaseJson,
                                   const std::string& androidPurchaseSignature,
                                   AnalyticsParameters modifiedParams);
  // Nothing calls it.
  static void TrackIOSPurchase(const std::string& item, double price, const std::string& currency);
  static void RegisterForRemoteNotifications();

  static bool AreVariablesReady() { return Running() && Instance()->variablesLoaded_; }
  static const Variable& GetVariable(std::string_view id);  // throws for a name that isn't registered
  static void ForceContentUpdate();

 private:
  static platform::EngagementClient* Client();  // null until it has started

  engine::Component& host_;
  std::optional<platform::EngagementClient> client_;
  std::string userId_;
  bool variablesLoaded_ = false;
};

}  // namespace game
