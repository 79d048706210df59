#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/routine.h"
#include "platform/analytics/analytics_parameters.h"

namespace platform {

// The service that follows how players get on and tunes the game from afar. Here events go to the event log,
// and the variables come from the game server's "/variables".
class EngagementClient {
 public:
  static constexpr const char* kName = "engagement";
  using Table = engine::OrderedMap<std::string, std::string>;
  using Variable = std::variant<int, std::string, Table>;

  struct Settings {
    std::string serverAddress, appId, appKey, appVersion;
  };

  // Switched on, Start leads nowhere, as with a service that is down.
  static inline bool outOfOrder = false;

  EngagementClient(engine::Component& host, Settings settings)
      : host_(host), settings_(std::move(settings)) {}
  EngagementClient(const EngagementClient&) = delete;
  ~EngagementClient() { fetch_.Stop(); }
  engine::Component& RoutineHost() const { return host_; }

  // Happens after each request for variables. When it failed they are as they were.
  std::function<void()> variablesChangedAndNoDownloadsPending;

  // The server can change a defined variable, but not its kind. A second definition changes nothing.
  void Define(const std::string& name, Variable defaultValue);
  const Variable* Find(std::string_view name) const { return variables_.Find(name); }

  void Start(const std::string& userId);
  bool HasStarted() const { return started_; }
  void ForceContentUpdate();

  void Track(const std::string& name, std::optional<double> value, const std::string& info,
             SharedParameters parameters);
  void TrackPurchase(const std::string& name, double price, const std::string& currency,
                     AnalyticsParameters parameters);
  // The store's data and signature prove the purchase to a real service. They stay out of the log.
  void TrackStorePurchase(const std::string& name, int64_t priceMicros, const std::string& currency,
                          const std::string& purchaseData, const std::string& signature,
                          AnalyticsParameters parameters);
  void SetUserAttributes(AnalyticsParameters attributes);
  void RegisterForRemoteNotifications();

 private:
  engine::Routine FetchVariables();
  void TakeVariables(const std::string& text);

  engine::Component& host_;
  Settings settings_;
  engine::OrderedMap<std::string, Variable> defaults_, variables_;
  engine::Routine fetch_;
  bool started_ = false;
};

}  // namespace platform
