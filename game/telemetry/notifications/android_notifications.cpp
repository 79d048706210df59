/*
 * Sends reminders to the platform's notification centre, keeps the player's permission in the
 * preferences and reads back the data of the last notification intent. Initialize registers the
 * channel that SetLocalNotification posts to and asks for the permission; task_WaitForPermission
 * then polls for the answer, stores it and runs the matching callback. A granted permission may
 * also start the registration for remote pushes, which goes on by itself. The number of a
 * NotificationType serves as the system's id, so a reminder is cancelled by the type it was sent
 * with.
 */
#include "game/telemetry/notifications/android_notifications.h"

#include "engine/core/json.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "game/data/data_constants.h"
#include "game/telemetry/analytics/session_data.h"
#include "game/telemetry/clients/leanplum_wrapper.h"
#include "game/telemetry/consents.h"
#include "platform/notification_center.h"

namespace game {

using platform::NotificationCenter;

namespace {
constexpr float kPermissionPatience = 2;  // seconds with the game in front
constexpr int kDefaultImportance = 3;
}  // namespace

void AndroidNotifications::Initialize() {
  NotificationCenter::RegisterChannel(
      {DEFAULT_CHANNEL, "Reminder notifications", "Time based notifications", kDefaultImportance});
  NotificationCenter::RequestPermission();
}

bool AndroidNotifications::PermissionsEnabled() {
  return NotificationCenter::UserPermission() == NotificationCenter::Permission::Allowed;
}

// While the system's own dialog is up the game has no focus, and the player may take their time.
Routine AndroidNotifications::task_WaitForPermission(Callback userAccepted, Callback userCancelled) {
  // Each pass takes off a single unscaledDelta, however many frames the wait for the focus lasted.
  // A permission that is already there ends the loop before its first frame.
  for (float left = kPermissionPatience; left > 0 && !PermissionsEnabled(); left -= Time::unscaledDelta) {
    co_await NextFrame();
    co_await Until(gameHasFocus_);
  }
  bool allowed = PermissionsEnabled();
  // Stored before a callback runs. NotificationService::Initialize reads this value and doesn't
  // ask again after a refusal.
  SetPermissionState(allowed ? NotificationPermissionState::Enabled
                             : NotificationPermissionState::DisabledFromDevice);
  // Done() keeps a second registration from starting while an earlier one still waits for the
  // client.
  if (allowed && Consents::LeanplumPushEnabled() && registration_.Done())
    registration_ = task_RegisterForPush();
  if (const Callback& answer = allowed ? userAccepted : userCancelled) answer();
}

// Nobody waits for this: with statistics switched off the client never starts.
Routine AndroidNotifications::task_RegisterForPush() {
  co_await Until(LeanplumWrapper::Running);
  // Asked again because the wait may be long and the consent can change meanwhile.
  if (Consents::LeanplumPushEnabled()) LeanplumWrapper::RegisterForRemoteNotifications();
}

void AndroidNotifications::SetPermissionState(NotificationPermissionState state) {
  Preferences::SetInt(DataConstants::NOTIFICATION_KEY, static_cast<int>(state));
}

bool AndroidNotifications::SetLocalNotification(NotificationType type, const std::string& title,
                                                const std::string& body, float fireTime,
                                                const std::string& jsonIntentData) {
  if (!PermissionsEnabled()) return false;
  // The delay is multiplied as a double and kept in 64 bits: ninety days are 7,776,000 seconds, or
  // 7,776,000,000 milliseconds, more than an int holds.
  NotificationCenter::Send({.id = static_cast<int>(type),
                            .channel = DEFAULT_CHANNEL,
                            .title = title,
                            .text = body,
                            .smallIcon = "app_icon",
                            .largeIcon = "app_icon",
                            .fireTime = NowMillis() + static_cast<int64_t>(fireTime * 1000.0),
                            .intentData = jsonIntentData});
  return true;
}

std::optional<NotificationIntentData> AndroidNotifications::CheckLastNotificationIntent() {
  NotificationIntentData data;
  std::string intent = NotificationCenter::LastIntentData();
  // No data and unreadable data look the same to the caller: there was no tap to report.
  if (intent.empty() || !FromJson(std::string_view(intent), data)) return std::nullopt;
  return data;
}

void AndroidNotifications::CancelAllLocalNotifications() { NotificationCenter::CancelAll(); }

void AndroidNotifications::CancelLocalNotification(NotificationType type) {
  NotificationCenter::Cancel(static_cast<int>(type));
}

void AndroidNotifications::DeleteDefaultNotificationChannel() {
  NotificationCenter::DeleteChannel(DEFAULT_CHANNEL);
}

void AndroidNotifications::OpenSettings() { NotificationCenter::OpenSettings(); }

}  // namespace game
