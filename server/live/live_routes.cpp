#include "server/live/live_routes.h"

#include "game/data/achievements.h"

// What changes with the calendar and with other players. None of it runs yet: every list is empty, and the
// game shows that there is nothing on.
namespace server {

namespace {

template <class Record>
Answer Nothing(Request&) {
  return Json(Record{});
}

}  // namespace

std::vector<Route> LiveRoutes() { return {{"GET", "/api/achievements", Nothing<game::AchievementTrack>}}; }

}  // namespace server
