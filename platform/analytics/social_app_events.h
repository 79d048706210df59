#pragma once

#include <optional>
#include <string>

#include "platform/analytics/event_log.h"

namespace platform {

// What the social network's login client counts beside logging people in. Here it goes to the event log.
class SocialAppEvents {
 public:
  static constexpr const char* kName = "social";

  // From then on it notes by itself that the game is being played.
  void Activate() {
    if (!std::exchange(active_, true)) EventLog::Write({.client = kName, .call = "start"});
  }
  void LogAppEvent(const std::string& name, std::optional<float> value) {
    if (active_) EventLog::Write({.client = kName, .call = "event", .name = name, .value = value});
  }

 private:
  bool active_ = false;
};

}  // namespace platform
