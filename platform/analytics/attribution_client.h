#pragma once

#include <string>

#include "platform/analytics/event_log.h"

namespace platform {

// A service that tells advertisers which of their players stay and buy. The game has two of them; here each
// writes to the event log under its own name, from its start on.
class AttributionClient {
 public:
  static constexpr const char* kFirst = "attribution-1";
  static constexpr const char* kSecond = "attribution-2";

  explicit AttributionClient(const char* name) : name_(name) {}

  void SetUserId(std::string userId) { userId_ = std::move(userId); }
  // The key identifies the game at a real service. It stays out of the log.
  void Start(const std::string& /*key*/, AnalyticsParameters settings) {
    started_ = true;
    if (!userId_.empty()) settings["user"] = userId_;
    Write("start", "", std::move(settings));
  }
  void TrackEvent(const std::string& event, AnalyticsParameters values = {}) {
    Write("event", event, std::move(values));
  }
  void TrackSubscription(AnalyticsParameters subscription) {
    Write("subscription", "", std::move(subscription));
  }

 private:
  void Write(const char* call, const std::string& event, AnalyticsParameters values) {
    if (started_)
      EventLog::Write({.client = name_, .call = call, .name = event, .parameters = Share(std::move(values))});
  }

  const char* name_;
  std::string userId_;
  bool started_ = false;
};

}  // namespace platform
