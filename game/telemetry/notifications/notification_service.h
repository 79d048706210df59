#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/data/data_constants.h"
#include "game/telemetry/notifications/android_notifications.h"

namespace game {

// Reminders for a player who is away: that the tank is full, that the bike is waiting. All are scheduled when
// the game loses the focus and cancelled when it is back.
class NotificationService : public engine::Component {
 public:
  FIELDS(NotificationService)
  using Callback = INotifications::Callback;
  static constexpr float MINIMUM_NOTIFICATION_TIME = 30;  // seconds; nothing is scheduled as soon as that
  // Not the one of DataConstants, which keeps the permission.
  static constexpr const char* NOTIFICATION_KEY = "ActiveNotifications";

  // Asks for the permission. Once that was refused it does nothing, and neither callback runs.
  static void Initialize(Callback userAccepted = {}, Callback userCancelled = {});
  // The same through the system's settings, for a player who has changed their mind.
  static engine::Routine Async_WaitForSettingsPermission(engine::Component& host, Callback accepted,
                                                         Callback cancelled);
  static void OnToggleNotifications();  // after the player's switch has changed
  static void SetPermissionState(NotificationPermissionState state);
  static NotificationPermissionState GetPermissionState();

  static void ScheduleNotifications();
  static void SetLocalNotification(NotificationType type, float showAfter,
                                   const std::vector<std::string>& parameters = {});
  static bool NotificationActive(NotificationType type);
  static void CancelAllLocalNotifications();
  static void CheckLastNotificationIntent(bool comingFromBackground);  // reports a tap, once

  void OnCreated() override;
  void OnAppFocus(bool focused) override { hasFocus_ = focused; }

 private:
  static bool Initialized() { return instance_ && instance_->initialized_; }
  engine::Routine task_Initialize(Callback userAccepted, Callback userCancelled);
  engine::Routine task_InitializeMessaging();
  void SetInactivityBasedNotifications();
  void SetFuelNotification();
  void Schedule(NotificationType type, float showAfter, const std::vector<std::string>& parameters = {});
  static void SetNotificationActive(NotificationType type, bool active);
  const NotificationDatabase::NotificationMessage* FindMessage(NotificationType type) const;
  std::string GetTitleById(NotificationType type) const;
  std::string GetBody(NotificationType type, const std::vector<std::string>& parameters) const;

  static inline Ref<NotificationService> instance_;
  std::unique_ptr<INotifications> notificationInstance_;
  const NotificationDatabase* database_ = nullptr;
  std::optional<NotificationIntentData> lastNotificationData_;
  bool initialized_ = false, hasFocus_ = true;
};

}  // namespace game
