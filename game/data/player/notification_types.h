#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

// The number is a notification's id on the device, and its bit in the stored set of scheduled ones.
enum class NotificationType {
  FuelFilled,
  OneDayNoPlay,
  ThreeDaysNoPlay,
  ThirtyDaysNoPlay,
  SixtyDaysNoPlay,
  NinetyDaysNoPlay,
  NewTeamSeasonStarted,
  LastWeekOfTeamMissionChallengeStarts,
  OneDayBeforeTeamMissionCycleEnds,
  NewWeeklyTeamBoardOpened,
  Test,
  SevenDaysNoPlay,
  FourteenDaysNoPlay,
  DebugNotification
};
ENUM_NAMES(NotificationType, FuelFilled, OneDayNoPlay, ThreeDaysNoPlay, ThirtyDaysNoPlay, SixtyDaysNoPlay,
           NinetyDaysNoPlay, NewTeamSeasonStarted, LastWeekOfTeamMissionChallengeStarts,
           OneDayBeforeTeamMissionCycleEnds, NewWeeklyTeamBoardOpened, Test, SevenDaysNoPlay,
           FourteenDaysNoPlay, DebugNotification)

enum class NotificationPermissionState { Undefined = -1, DisabledFromDevice, Enabled, DisabledFromClient };

// Travels with a notification and comes back when it is tapped.
struct NotificationIntentData {
  FIELDS(NotificationIntentData, type, payload, fireTime, redirectData)
  std::string type;  // the name of a NotificationType
  std::optional<std::string> payload;
  std::string fireTime;  // local, ISO 8601
  std::optional<engine::OrderedMap<std::string, std::string>> redirectData;
};

// The words of the reminders: content/Data/Definitions/NotificationDatabase.json.
struct NotificationDatabase {
  struct NotificationMessage {
    FIELDS(NotificationMessage, name, message, messagePersonalized, title, notificationType)
    std::string name;
    std::string message, messagePersonalized, title;  // text keys
    NotificationType notificationType = NotificationType::FuelFilled;
  };
  FIELDS(NotificationDatabase, notificationMessages)
  std::vector<NotificationMessage> notificationMessages;
};

}  // namespace game
