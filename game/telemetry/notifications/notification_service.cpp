/*
 * Schedules reminders for a player who is away, remembers which are pending and reports a tapped
 * one to the statistics. The static methods work on the one instance_, and task_Initialize sets
 * initialized_ once the wait for the permission is over, whatever the answer. Every reminder goes
 * through Schedule, which replaces an earlier one of its type, sends the new one and sets its bit
 * in a mask in the preferences. Cancelling everything clears the mask, so the two have to stay in
 * step.
 */
#include "game/telemetry/notifications/notification_service.h"

#include <algorithm>

#include "engine/core/json.h"
#include "engine/core/preferences.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/fuel.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"
#include "game/foundation/log.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/clients/firebase_wrapper.h"
#include "game/telemetry/consents.h"
#include "platform/device.h"

namespace game {

COMPONENT(NotificationService);

namespace {

using enum NotificationType;

constexpr float kDay = 86400;  // seconds
// Days are turned into seconds when scheduled: ThreeDaysNoPlay comes after 3 * 86400 = 259200
// seconds.
constexpr std::pair<NotificationType, int> kDaysAway[] = {
    {OneDayNoPlay, 1},      {ThreeDaysNoPlay, 3},  {SevenDaysNoPlay, 7},  {FourteenDaysNoPlay, 14},
    {ThirtyDaysNoPlay, 30}, {SixtyDaysNoPlay, 60}, {NinetyDaysNoPlay, 90}};

std::string NameOf(NotificationType type) { return TextOf(TypeOf<NotificationType>(), &type); }
// The remainder keeps the shift within the 32 bits of an int. A type with the value 3 gives the
// mask 8.
int BitOf(NotificationType type) { return 1 << (static_cast<int>(type) % 32); }

}  // namespace

void NotificationService::OnCreated() {
  // The first component stays the instance; a later one gets no notificationInstance_ and isn't
  // reached by the static methods.
  if (instance_) return;
  instance_ = this;
  // The lambda reads hasFocus_ at each call, so a waiting routine notices what OnAppFocus has
  // changed.
  notificationInstance_ = std::make_unique<AndroidNotifications>(*this, [this] { return hasFocus_; });
}

void NotificationService::Initialize(Callback userAccepted, Callback userCancelled) {
  // A missing key means that the player hasn't answered yet, so it must exist before its value can
  // count as a refusal.
  bool refused = Preferences::Has(DataConstants::NOTIFICATION_KEY) &&
                 GetPermissionState() != NotificationPermissionState::Enabled;
  if (instance_ && !refused) instance_->task_Initialize(std::move(userAccepted), std::move(userCancelled));
}

Routine NotificationService::task_Initialize(Callback userAccepted, Callback userCancelled) {
  // Set before the first wait, because Schedule tests this pointer and not initialized_.
  database_ = &DataManager::NotificationDatabase();
  co_await Until(BootState::AllLoaded);
  notificationInstance_->Initialize();
  Routine permission = notificationInstance_->task_WaitForPermission(userAccepted, userCancelled);
  co_await permission;
  // Messaging is started once, even if two of these routines overlap. After OnToggleNotifications
  // has reset the flag it can start again.
  if (!std::exchange(initialized_, true)) task_InitializeMessaging();
  // Both calls return at once unless initialized_ is set, so they have to follow the line above.
  CheckLastNotificationIntent(false);
  CancelAllLocalNotifications();
}

Routine NotificationService::task_InitializeMessaging() {
  auto allowed = [] {
    return Consents::LeanplumPushEnabled() && Consents::FirebaseEnabled() && FirebaseWrapper::Initialized();
  };
  // Nobody awaits this routine, so a consent that never comes doesn't hold up the reminders.
  co_await Until(allowed);
  FirebaseWrapper::InitializeMessaging();
}

Routine NotificationService::Async_WaitForSettingsPermission(Component&, Callback accepted,
                                                             Callback cancelled) {
  if (!instance_) co_return;
  instance_->notificationInstance_->OpenSettings();
  // Whoever asked may be gone by the time of the answer, so the callbacks run here.
  auto allowed = std::make_shared<bool>(false);
  Callback note = [allowed] { *allowed = true; };
  // The patience of this wait stands still without the focus, so time spent in the system's
  // settings isn't counted.
  Routine permission = instance_->notificationInstance_->task_WaitForPermission(note, nullptr);
  co_await permission;
  if (const Callback& answer = *allowed ? accepted : cancelled) answer();
}

void NotificationService::OnToggleNotifications() {
  if (!instance_) return;
  if (Settings::NotificationsOn()) {
    if (!Initialized()) Initialize();
    return;
  }
  // The order matters: cancelling does nothing once initialized_ is false. Clearing the flag lets
  // the next switch-on call Initialize, which registers the deleted channel again.
  CancelAllLocalNotifications();
  instance_->notificationInstance_->DeleteDefaultNotificationChannel();
  instance_->initialized_ = false;
}

void NotificationService::SetPermissionState(NotificationPermissionState state) {
  if (instance_) instance_->notificationInstance_->SetPermissionState(state);
}

NotificationPermissionState NotificationService::GetPermissionState() {
  return static_cast<NotificationPermissionState>(Preferences::GetInt(DataConstants::NOTIFICATION_KEY));
}

void NotificationService::ScheduleNotifications() {
  if (!Initialized()) return;
  instance_->SetInactivityBasedNotifications();
  instance_->SetFuelNotification();
  // Schedule changes the mask without saving it, so one save here covers all the reminders above.
  Preferences::Save();
}

void NotificationService::SetInactivityBasedNotifications() {
  for (auto [type, days] : kDaysAway) Schedule(type, static_cast<float>(days) * kDay);
  // A minute is above MINIMUM_NOTIFICATION_TIME, so Schedule accepts it.
  if (Flags::IsFlagEnabled(Flags::DebugNotification)) Schedule(DebugNotification, 60);
}

// One can later than the tank is full, on purpose.
void NotificationService::SetFuelNotification() {
  if (!DataContext::Current().player) return;
  Fuel::FuelResult fuel = Fuel::GetCurrentFuelValue();
  if (fuel.fuelLeft > 1) return;
  // With a capacity of 5, one can left, 600 seconds for each and 200 to the next, this gives 200 +
  // 600 * (5 - 1) = 2600 seconds, while the tank is full after 2000.
  Schedule(FuelFilled,
           static_cast<float>(fuel.timeToNext + Fuel::TimeOne() * (Fuel::Capacity() - fuel.fuelLeft)));
}

void NotificationService::SetLocalNotification(NotificationType type, float showAfter,
                                               const std::vector<std::string>& parameters) {
  if (!instance_) return;
  instance_->Schedule(type, showAfter, parameters);
  Preferences::Save();
}

void NotificationService::Schedule(NotificationType type, float showAfter,
                                   const std::vector<std::string>& parameters) {
  // Exactly 30 seconds is still too soon. These returns come before the cancelling, so a reminder
  // of this type that is already pending stays.
  if (showAfter <= MINIMUM_NOTIFICATION_TIME || !Settings::NotificationsOn() || !database_) return;
  // The bit is cleared along with the old reminder, so it stays off if the new one can't be sent.
  if (NotificationActive(type)) {
    notificationInstance_->CancelLocalNotification(type);
    SetNotificationActive(type, false);
  }
  auto due = platform::Device::Now() + std::chrono::milliseconds(static_cast<int64_t>(showAfter * 1000.0));
  // This text is more than information: CheckLastNotificationIntent compares it to tell one
  // reminder from another.
  NotificationIntentData intent{.type = NameOf(type), .fireTime = platform::Device::LocalTimeText(due)};
  if (notificationInstance_->SetLocalNotification(type, GetTitleById(type), GetBody(type, parameters),
                                                  showAfter, ToJson(intent))) {
    // The bit is set only after the system's side has accepted the reminder; without the
    // permission it stays clear.
    SetNotificationActive(type, true);
    Log::log(intent.type + " is due at " + intent.fireTime, Log::LogType::Notifications);
  }
}

bool NotificationService::NotificationActive(NotificationType type) {
  return Preferences::GetInt(NOTIFICATION_KEY) & BitOf(type);
}

void NotificationService::SetNotificationActive(NotificationType type, bool active) {
  // The bits of other types are kept. With a mask of 10 and a type whose bit is 2, switching off
  // leaves 8, and switching on gives 10 again.
  int others = Preferences::GetInt(NOTIFICATION_KEY) & ~BitOf(type);
  Preferences::SetInt(NOTIFICATION_KEY, active ? others | BitOf(type) : others);
}

void NotificationService::CancelAllLocalNotifications() {
  if (!Initialized()) return;
  instance_->notificationInstance_->CancelAllLocalNotifications();
  Preferences::SetInt(NOTIFICATION_KEY, 0);
}

void NotificationService::CheckLastNotificationIntent(bool comingFromBackground) {
  if (!Initialized()) return;
  std::optional<NotificationIntentData> tapped =
      instance_->notificationInstance_->CheckLastNotificationIntent();
  std::optional<NotificationIntentData>& last = instance_->lastNotificationData_;
  // The same intent can be read again at a later check, so an equal fireTime counts as already
  // reported. The memory lasts as long as this component.
  if (!tapped || (last && last->fireTime == tapped->fireTime)) return;
  last = tapped;
  AnalyticsHit::NotificationClicked(*tapped, comingFromBackground);
}

const NotificationDatabase::NotificationMessage* NotificationService::FindMessage(
    NotificationType type) const {
  // Needs database_ to be set, which Schedule has checked before it asks for a title or a body.
  // The result points into the database and is null for a type without a message.
  const auto& messages = database_->notificationMessages;
  auto found =
      std::ranges::find(messages, type, &NotificationDatabase::NotificationMessage::notificationType);
  return found == messages.end() ? nullptr : &*found;
}

std::string NotificationService::GetTitleById(NotificationType type) const {
  const auto* message = FindMessage(type);
  return message ? LocalizationHelper::Find(message->title) : "Default title for: " + NameOf(type);
}

std::string NotificationService::GetBody(NotificationType type,
                                         const std::vector<std::string>& parameters) const {
  const auto* message = FindMessage(type);
  if (!message) return "Default message for: " + NameOf(type);
  return parameters.empty() ? LocalizationHelper::Find(message->message)
                            : LocalizationHelper::Format(message->message, parameters);
}

}  // namespace game
