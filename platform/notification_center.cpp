/*
 * Keeps channels, scheduled notifications and the player's permission in one JSON file, and shows
 * nothing itself. Nothing of it is held in memory: reading methods load the file afresh, and
 * changing ones go through Change, which loads, edits and writes back the whole. Only the data of
 * the last tap lives in memory, for as long as the engine's run. Tap and BlockInSettings play the
 * part of the player.
 */
#include "platform/notification_center.h"

#include <algorithm>
#include <fstream>

#include "engine/core/engine.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace platform {

namespace {

using Notification = NotificationCenter::Notification;

struct Stored {
  FIELDS(Stored, requested, blocked, channels, scheduled)
  bool requested = false, blocked = false;
  std::vector<NotificationCenter::Channel> channels;
  std::vector<Notification> scheduled;
};

std::filesystem::path File() { return engine::Engine::Get().options().data / "notifications.json"; }

Stored Load() {
  Stored stored;
  std::optional<std::string> text = engine::ReadFile(File());
  // A missing or unreadable file counts as a fresh start: no channels, nothing scheduled,
  // permission not requested. A half-read result is thrown away.
  return text && engine::FromJson(std::string_view(*text), stored) ? stored : Stored();
}

// Reminders come by the handful when the window loses focus, and none is worth a wait for the disk.
template <class Edit>
void Change(Edit edit) {
  Stored stored = Load();
  // Both states are compared as text, so an edit that changes nothing, such as cancelling an
  // unknown id, leaves the file alone.
  std::string before = engine::ToJson(stored);
  edit(stored);
  std::string after = engine::ToJson(stored);
  if (after != before && !(std::ofstream(File()) << after << std::flush))
    engine::Log::Warning("NotificationCenter", "the data folder takes no notifications");
}

// A tap belongs to one run of the game.
struct LastTap : engine::System {
  // Static, so it would outlive the engine; the destructor empties it, and the next run in the
  // same process starts without a tap.
  static inline std::string intentData;
  ~LastTap() override { intentData.clear(); }
};
SYSTEM(91, LastTap);

}  // namespace

void NotificationCenter::RegisterChannel(Channel channel) {
  Change([&](Stored& stored) {
    // A known id keeps its stored name, description and importance; to change them the channel has
    // to be deleted first, which also removes its notifications.
    if (std::ranges::count(stored.channels, channel.id, &Channel::id) == 0)
      stored.channels.push_back(channel);
  });
}

void NotificationCenter::DeleteChannel(const std::string& id) {
  Change([&](Stored& stored) {
    std::erase_if(stored.channels, [&](const Channel& channel) { return channel.id == id; });
    std::erase_if(stored.scheduled, [&](const Notification& other) { return other.channel == id; });
  });
}

void NotificationCenter::RequestPermission() {
  Change([](Stored& stored) { stored.requested = true; });
}

NotificationCenter::Permission NotificationCenter::UserPermission() {
  Stored stored = Load();
  // Blocked outweighs requested: a player who has blocked notifications counts as Denied even if
  // the game has never asked.
  return stored.blocked     ? Permission::Denied
         : stored.requested ? Permission::Allowed
                            : Permission::NotRequested;
}

void NotificationCenter::OpenSettings() {
  // Stands for a visit in which the player says yes, so UserPermission gives Allowed afterwards.
  Change([](Stored& stored) {
    stored.requested = true;
    stored.blocked = false;
  });
}

void NotificationCenter::Send(Notification notification) {
  Change([&](Stored& stored) {
    // Leaves the stored state untouched, so a notification already scheduled under this id stays
    // too.
    if (std::ranges::count(stored.channels, notification.channel, &Channel::id) == 0) return;
    // The replacement goes to the end of the list, not to the old one's place.
    std::erase_if(stored.scheduled, [&](const Notification& other) { return other.id == notification.id; });
    stored.scheduled.push_back(notification);
  });
}

void NotificationCenter::Cancel(int id) {
  Change([id](Stored& stored) {
    std::erase_if(stored.scheduled, [id](const Notification& other) { return other.id == id; });
  });
}

void NotificationCenter::CancelAll() {
  Change([](Stored& stored) { stored.scheduled.clear(); });
}

std::vector<Notification> NotificationCenter::Scheduled() { return Load().scheduled; }

std::string NotificationCenter::LastIntentData() { return LastTap::intentData; }

void NotificationCenter::BlockInSettings(bool blocked) {
  Change([blocked](Stored& stored) { stored.blocked = blocked; });
}

bool NotificationCenter::Tap(int id) {
  std::vector<Notification> scheduled = Scheduled();
  auto tapped = std::ranges::find(scheduled, id, &Notification::id);
  if (tapped == scheduled.end()) return false;
  // `tapped` points into the local copy of the list, so Cancel, which edits the file, doesn't
  // invalidate it.
  LastTap::intentData = tapped->intentData;
  Cancel(id);
  return true;
}

}  // namespace platform
