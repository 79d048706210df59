#pragma once

#include <string_view>

#include "game/telemetry/clients/client_wrapper.h"
#include "platform/analytics/analytics_suite.h"

namespace game {

// The analytics suite: gets every event and the exceptions that the game survives. Performance group.
class FirebaseWrapper : public ClientWrapper<FirebaseWrapper> {
 public:
  static void Initialize();
  static bool Initialized() { return Instance() && Instance()->firebaseInitialized_; }
  static void StartTracking(bool analyticsEnabled);
  static void InitializeMessaging();

  static void SetUserId(std::string userId);
  static void SetCustomKey(const std::string& key, std::string value);  // of crash reports
  static void TrackEvent(const AnalyticsEvent& event);
  static void LogException(std::string_view exception, int errorCode, std::string_view url);

 private:
  static bool Collecting();

  platform::AnalyticsSuite suite_;
  bool firebaseInitialized_ = false, firebaseAnalyticsEnabled_ = false;
};

}  // namespace game
