#pragma once

#include <string>

#include "platform/analytics/analytics_parameters.h"

namespace platform {

// The service that counts events and collects crash reports. Here both go to the event log, and only while
// collection is on: user and keys are merely kept until then.
class AnalyticsSuite {
 public:
  static constexpr const char* kName = "suite";

  void SetCollectionEnabled(bool enabled);
  void SetUserId(std::string userId) { userId_ = std::move(userId); }
  // Its parameters are numbers and texts.
  void LogEvent(const std::string& name, AnalyticsParameters parameters);

  void SetCrashKey(const std::string& key, std::string value) { crashKeys_[key] = std::move(value); }
  void RecordException(const std::string& exception);  // one that the game has survived

  void RegisterForMessages();

 private:
  bool collecting_ = false;
  std::string userId_;
  AnalyticsParameters crashKeys_;
};

}  // namespace platform
