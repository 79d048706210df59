#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/goals/event_data.h"
#include "server/calendar/calendar.h"
#include "server/requests/request.h"

namespace server {

// content/server/events.json: the plans that events are made from, again and again. A plan is an event
// without its dates. Each phase names a lent bike, one that everybody must own, or a tier, and the times of
// the reward tiers are per cent of what a good rider needs there.
struct EventTable {
  FIELDS(EventTable, menu, map)
  std::vector<game::EventData> menu, map;
};

// Which events there are at a moment. One is on in the menu and one on the map at any time: each is ridden
// for a week, and the map's begins in the middle of the menu's. Those of the week before are listed too, so
// that prizes can still be collected. An event ends a few hours after its last phase.
class EventCalendar {
 public:
  // Throws when a plan promises what can't be given.
  explicit EventCalendar(const std::filesystem::path& content);

  // The running ones first. Valid until the next call.
  const std::vector<game::EventData>& At(int64_t now);
  // One of any week, however long ago. None when its plan is gone.
  std::optional<game::EventData> Find(std::string_view id) const;

 private:
  EventTable table_;
  std::pair<int64_t, int64_t> shown_;  // weeks of menu and map
  std::vector<game::EventData> events_;
};

}  // namespace server
