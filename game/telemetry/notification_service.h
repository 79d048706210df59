#pragma once

namespace game {

// Reminders while the player is away. A desktop shows none; this only knows whether they would be due.
class NotificationService {
 public:
  static void Initialize() { initialized_ = true; }
  static void ScheduleNotifications() { scheduled_ = initialized_; }
  static void CancelAllLocalNotifications() { scheduled_ = false; }
  static void CheckLastNotificationIntent(bool /*comingFromBackground*/) {}
  static bool Scheduled() { return scheduled_; }

 private:
  static inline bool initialized_ = false, scheduled_ = false;
};

}  // namespace game
