/*
 * Declares what the reminders need of a system, and the Android class that provides it.
 * NotificationService works through the interface alone, apart from creating the object, so
 * another system needs just another implementation. Permission comes first: until it is granted,
 * SetLocalNotification schedules nothing and returns false.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/routine.h"
#include "game/data/player/notification_types.h"

namespace game {

// What the reminders need of a system.
class INotifications {
 public:
  using Callback = std::function<void()>;

  // Virtual because the owner deletes the object through a pointer to this interface.
  virtual ~INotifications() = default;
  virtual void Initialize() = 0;
  virtual std::optional<NotificationIntentData> CheckLastNotificationIntent() = 0;
  virtual void CancelAllLocalNotifications() = 0;
  virtual void CancelLocalNotification(NotificationType type) = 0;
  virtual void DeleteDefaultNotificationChannel() = 0;
  // In `fireTime` seconds. False without the permission.
  virtual bool SetLocalNotification(NotificationType type, const std::string& title, const std::string& body,
                                    float fireTime, const std::string& jsonIntentData) = 0;
  // Runs at most one of the two callbacks, and either may be empty.
  virtual engine::Routine task_WaitForPermission(Callback userAccepted, Callback userCancelled) = 0;
  virtual void SetPermissionState(NotificationPermissionState state) = 0;
  virtual bool PermissionsEnabled() = 0;
  virtual void OpenSettings() = 0;
};

class AndroidNotifications : public INotifications {
 public:
  static constexpr const char* DEFAULT_CHANNEL = "default_channel";

  AndroidNotifications(engine::Component& host, std::function<bool()> gameHasFocus)
      : host_(host), gameHasFocus_(std::move(gameHasFocus)) {}
  engine::Component& RoutineHost() const { return host_; }

  void Initialize() override;
  std::optional<NotificationIntentData> CheckLastNotificationIntent() override;
  void CancelAllLocalNotifications() override;
  void CancelLocalNotification(NotificationType type) override;
  void DeleteDefaultNotificationChannel() override;
  bool SetLocalNotification(NotificationType type, const std::string& title, const std::string& body,
                            float fireTime, const std::string& jsonIntentData) override;
  engine::Routine task_WaitForPermission(Callback userAccepted, Callback userCancelled) override;
  void SetPermissionState(NotificationPermissionState state) override;
  bool PermissionsEnabled() override;
  void OpenSettings() override;

 private:
  engine::Routine task_RegisterForPush();

  // Not owned, so the host must outlive this object; NotificationService passes itself and owns
  // the object.
  engine::Component& host_;
  // Asked anew while waiting, so it must give the present state and not a copy from construction.
  std::function<bool()> gameHasFocus_;
  // Kept so that its Done() can be tested before another registration starts.
  engine::Routine registration_;
};

}  // namespace game
