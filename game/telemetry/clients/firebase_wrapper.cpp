/*
 * Forwards events, survived exceptions, crash keys and the user id to the analytics suite. Events
 * and exceptions pass through Collecting, which needs both the switch set by StartTracking and the
 * player's consent. The other calls need only an existing wrapper.
 */
#include "game/telemetry/clients/firebase_wrapper.h"

#include "game/telemetry/consents.h"

namespace game {

bool FirebaseWrapper::Collecting() {
  return Instance() && Instance()->firebaseAnalyticsEnabled_ && Consents::FirebaseEnabled();
}

// Only marks the wrapper for Initialized; Collecting doesn't look at this flag.
void FirebaseWrapper::Initialize() {
  if (Instance()) Instance()->firebaseInitialized_ = true;
}

void FirebaseWrapper::StartTracking(bool analyticsEnabled) {
  if (!Instance()) return;
  // Kept here as well as in the suite, because Collecting reads this copy before each event.
  Instance()->firebaseAnalyticsEnabled_ = analyticsEnabled;
  Instance()->suite_.SetCollectionEnabled(analyticsEnabled);
}

void FirebaseWrapper::InitializeMessaging() {
  if (Instance()) Instance()->suite_.RegisterForMessages();
}

void FirebaseWrapper::SetUserId(std::string userId) {
  if (Instance()) Instance()->suite_.SetUserId(std::move(userId));
}

void FirebaseWrapper::SetCustomKey(const std::string& key, std::string value) {
  if (Instance()) Instance()->suite_.SetCrashKey(key, std::move(value));
}

void FirebaseWrapper::TrackEvent(const AnalyticsEvent& event) {
  if (!Collecting()) return;
  AnalyticsParameters parameters;
  if (event.value) parameters["value"] = *event.value;
  if (!event.strValue.empty()) parameters["info"] = event.strValue;
  if (event.data) {
    for (const auto& [name, value] : *event.data) {
      // Booleans and empty values are turned into texts, while the other kinds keep their type, so
      // a number stays a number.
      bool wordless = std::holds_alternative<bool>(value) || std::holds_alternative<std::monostate>(value);
      parameters[name] = wordless ? platform::TextOf(value) : value;
    }
  }
  Instance()->suite_.LogEvent(event.eventId, std::move(parameters));
}

void FirebaseWrapper::LogException(std::string_view exception, int errorCode, std::string_view url) {
  if (!Collecting()) return;
  // A code of 0 and an empty url count as absent and set no key. The keys are set before the
  // exception is recorded.
  if (errorCode != 0) SetCustomKey("error_code", std::to_string(errorCode));
  if (!url.empty()) SetCustomKey("url", std::string(url));
  Instance()->suite_.RecordException(std::string(exception));
}

}  // namespace game
