#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace platform {

// The system's service that shows notifications at a set time, also while the game isn't running. A desktop
// has none, so they are only kept, in the data folder's "notifications.json".
class NotificationCenter {
 public:
  struct Channel {
    FIELDS(Channel, id, name, description, importance)
    std::string id, name, description;
    int importance = 0;
  };
  struct Notification {
    FIELDS(Notification, id, channel, title, text, smallIcon, largeIcon, fireTime, intentData)
    int id = 0;
    std::string channel, title, text, smallIcon, largeIcon;
    int64_t fireTime = 0;    // Unix milliseconds
    std::string intentData;  // comes back when it is tapped
  };
  enum class Permission { NotRequested, Allowed, Denied };

  static void RegisterChannel(Channel channel);
  static void DeleteChannel(const std::string& id);  // with its notifications

  // The player is asked once; whoever hasn't said no in the settings says yes.
  static void RequestPermission();
  static Permission UserPermission();
  // The system's page for this game, where a player who has said no comes to say yes.
  static void OpenSettings();

  static void Send(Notification notification);  // in place of one with the same id; lost without its channel
  static void Cancel(int id);
  static void CancelAll();
  static std::vector<Notification> Scheduled();
  // Of the notification that was tapped last while this game runs; "" when there was none.
  static std::string LastIntentData();

  // What the player does outside the game.
  static void BlockInSettings(bool blocked);
  static bool Tap(int id);  // false when no such notification is stored
};

}  // namespace platform
