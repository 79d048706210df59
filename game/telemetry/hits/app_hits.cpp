// The catalogue's events about the app itself: device, settings, screens and errors.
#include "game/data/player/notification_types.h"
#include "game/data/races/race_event.h"
#include "game/foundation/build_info.h"
#include "game/foundation/scenes/loading_source.h"
#include "game/telemetry/clients/firebase_wrapper.h"
#include "game/telemetry/hits/hit.h"
#include "platform/device.h"
#include "platform/web/web_address.h"

namespace game {

ENUM_NAMES(PlatformHelper::PlatformEnum, Undefined, Editor, iOS, Android, FBCloud)

namespace {

using platform::WebAddress;

// The three notification events below differ only in their name, so they share this body.
void SendChoice(const char* name, AnalyticsHit::LoginSource source) {
  Hit::OfPlayer().With("source", source).Send(name);
}

}  // namespace

void AnalyticsHit::DeviceAnalytics() {
  // Only the device's own fields are taken from the performance data; nothing about a scene is
  // sent.
  PerformanceData device = AnalyticsService::GetScenePerformanceAnalyticsData("");
  Hit()
      .With("gpu_name", device.gpuName)
      .With("device_name", device.deviceName)
      .With("os_version", device.osVersion)
      .With("cpu_type", device.cpuType)
      .With("cpu_core_count", device.cpuCoreCount)
      .Send("GPUName");
}

void AnalyticsHit::CurrentPlatform() {
  auto current = PlatformHelper::CurrentPlatform;
  // The platform goes out twice, as its enum number and as its name. Reordering the enum would
  // change the meaning of the number in the statistics.
  AnalyticsService::BufferAnalyticsEvent("CurrentPlatform", static_cast<int>(current), Hit::NameOf(current));
}

void AnalyticsHit::SettingChanged(std::string_view settingName, bool settingValue) {
  // The setting's state is sent as a text, while ConsentSet sends its choices as booleans.
  Hit::OfPlayer()
      .With("setting_name", settingName)
      .With("setting_value", platform::TextOf(settingValue))
      .Send("SettingChanged");
}

void AnalyticsHit::NotificationsEnabled(LoginSource source) { SendChoice("NotificationsEnabled", source); }
void AnalyticsHit::NotificationsDisabledSoft(LoginSource source) {
  SendChoice("NotificationsDisabledSoft", source);
}
void AnalyticsHit::NotificationsDisabledHard(LoginSource source) {
  SendChoice("NotificationsDisabledHard", source);
}

void AnalyticsHit::NotificationClicked(const NotificationIntentData& data, bool comingFromBackground) {
  // Seconds from the notification's fire time until now. Floor always rounds down, so 59.9 s
  // counts as 59, and a clock that is half a second behind the fire time gives -1, not 0.
  auto waited = platform::Device::Now() - platform::Device::ParseTime(data.fireTime);
  Hit::OfPlayer()
      .With("notification_type", data.type)
      .With("interaction_time", static_cast<int>(std::chrono::floor<std::chrono::seconds>(waited).count()))
      .With("from_background", platform::TextOf(comingFromBackground))
      .Send("NotificationOpen", 0, data.type);
}

void AnalyticsHit::ConsentSet(const OrderedMap<std::string, bool>& choices) {
  AnalyticsParameters attributes;
  // Kept in a variable because the number of groups is only known at run time, so the parameters
  // are added in the loop.
  Hit hit = Hit::OfPlayer();
  for (const auto& [group, allowed] : choices) {
    // Each choice is recorded twice, as a lasting attribute of the player and as a parameter of
    // this one event. With no choices the event is still sent, just without groups.
    attributes[group] = allowed;
    hit.With(group, allowed);
  }
  AnalyticsService::UpdateAttributes(std::move(attributes));
  hit.Send("ConsentManagement", 0);
}

void AnalyticsHit::SKAdHit(std::string_view skadId, std::function<void()> callback) {
  // Takes the instant path instead of the buffered one that CurrentPlatform uses, and hands the
  // callback over with the event, which carries nothing but its id.
  AnalyticsService::SendAnalyticsEventInstant({std::string(skadId)}, callback);
}

void AnalyticsHit::DeeplinkRedirect(std::string_view route, std::string_view focus,
                                    std::string_view parameter) {
  Hit::OfPlayer()
      .With("deeplink_route", route)
      .With("deeplink_focus", focus)
      .With("deeplink_param", parameter)
      .Send("Deeplink", 0, route);
}

void AnalyticsHit::BackgroundReload(int seconds, std::string_view reason) {
  // Time and reason go out both as named parameters and as the event's own value and text.
  Hit::OfPlayer().With("time", seconds).With("reason", reason).Send("BackgroundReload", seconds, reason);
}

void AnalyticsHit::ReportLoadingTime(double seconds, LoadingSource source) {
  Hit::OfSession().Send("LoadingTime", seconds, Hit::NameOf(source));
}

void AnalyticsHit::EnterMenu(std::string_view pageId) {
  std::string id(pageId);
  // During a race the page id gets the game mode in front: page "pause" in a mode written as
  // "time_trial" becomes "time_trial_pause". The same menu can so be told apart by mode.
  if (const RaceEvent* race = RaceEvent::Current())
    id = GameModeExtension::ToSnakeCaseString(race->GameMode) + "_" + id;
  Hit::OfPlayer().With("menu_id", id).Send("MenuEntered", 0, id);
  // Uses the prefixed id as well, so the web analytics and the event name the screen alike.
  AnalyticsService::TrakkenScreenView(id);
}

void AnalyticsHit::BrandImpression(int amount) { AnalyticsService::AddBrandImpressions(amount); }
void AnalyticsHit::KelvoraCanImpression() { AnalyticsService::BufferAnalyticsEvent("BrandImpressionCan"); }

void AnalyticsHit::NetworkError(long errorCode, std::string_view errorMsg, std::string_view url) {
  // The code is widened to a fixed 64 bits because the size of long differs between platforms. The
  // address goes without its query, so parameters of the request don't end up in the statistics.
  Hit::OfSession()
      .With("error_code", int64_t{errorCode})
      .With("error_message", errorMsg)
      .With("url", WebAddress::WithoutQuery(url))
      .Send("NetworkError", errorCode);
}

void AnalyticsHit::Exception(std::string_view exception, long errorCode, std::string_view url) {
  // Narrowed once for both receivers, as LogException takes an int.
  int code = static_cast<int>(errorCode);
  Hit::OfSession()
      .With("error_code", code)
      .With("exception", exception)
      .With("url", WebAddress::WithoutQuery(url))
      .Send("Exception", code);
  // The exception is also recorded by the analytics suite, which checks its own switch and
  // consent. The event above is sent whether or not that record is made.
  FirebaseWrapper::LogException(exception, code, WebAddress::WithoutQuery(url));
}

void AnalyticsHit::NetworkRequestRetry(std::string_view url, int errorCount) {
  // The number of errors so far is the event's value, so repeated tries at one address can be told
  // apart.
  Hit::OfSession().With("url", WebAddress::WithoutQuery(url)).Send("NetworkRetry", errorCount);
}

}  // namespace game
