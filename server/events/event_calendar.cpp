/*
 * Makes dated events out of undated plans by counting weeks. Hold stamps a plan with a week: the
 * number goes into the ids, and the phases divide the week among themselves. At lists the events
 * of the current and the previous weeks and builds them anew only when a week changes. Find goes
 * the other way, from an id back to its plan and week.
 */
#include "server/events/event_calendar.h"

#include <algorithm>
#include <charconv>

#include "game/data/find.h"
#include "server/rewards/reward_book.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

constexpr Cycle kMenuWeeks(kWeek), kMapWeeks(kWeek, kWeek / 2);
constexpr int64_t kForPrizes = 4 * kHour;  // after its week, while the next one is on already
constexpr int kCooldown = 20;              // minutes before they are

game::EventData Hold(game::EventData event, const Period& week, const char* type) {
  // A plan "cup" in week 12 becomes "cup-12", and its first phase "cup-12.1". Find depends on this
  // form.
  event.id += "-" + std::to_string(week.number);
  event.type = type;
  event.startTime = week.start;
  event.endTime = week.end + kForPrizes;
  const int count = static_cast<int>(event.phases.size());
  for (int i = 0; i < count; ++i) {
    game::EventPhase& phase = event.phases[size_t(i)];
    const Period part = week.Part(i, count);
    phase.id = event.id + "." + std::to_string(i + 1);
    phase.startTime = part.start;
    phase.endTime = part.end;
    phase.cooldownTime = kCooldown;
    if (phase.fixedBike) phase.fixedBike->phaseId = phase.id;
  }
  return event;
}

game::EventData InMenu(const EventTable& table, const Period& week) {
  return Hold(week.Pick(table.menu), week, "primary");
}
game::EventData OnMap(const EventTable& table, const Period& week) {
  return Hold(week.Pick(table.map), week, "map");
}

}  // namespace

EventCalendar::EventCalendar(const std::filesystem::path& content)
    : table_(ReadServerTable<EventTable>(content, "events")) {
  const PrizeCheck check(content);
  for (const std::vector<game::EventData>* plans : {&table_.menu, &table_.map})
    for (const game::EventData& plan : *plans) std::ranges::for_each(plan.rewardTrack, check);
}

const std::vector<game::EventData>& EventCalendar::At(int64_t now) {
  const Period menu = kMenuWeeks.At(now), map = kMapWeeks.At(now);
  // Menu and map change weeks at different times, so a change of either number rebuilds the list.
  if (!events_.empty() && shown_ == std::pair(menu.number, map.number)) return events_;
  shown_ = {menu.number, map.number};
  events_ = {InMenu(table_, menu), OnMap(table_, map), InMenu(table_, kMenuWeeks.Numbered(menu.number - 1)),
             OnMap(table_, kMapWeeks.Numbered(map.number - 1))};
  return events_;
}

std::optional<game::EventData> EventCalendar::Find(std::string_view id) const {
  // The last dash, because a plan's id may have dashes of its own: "spring-cup-12" is week 12 of
  // "spring-cup".
  const size_t dash = id.rfind('-');
  if (dash == id.npos) return {};
  int64_t week = 0;
  const char* const end = id.data() + id.size();
  // The number must reach to the end, so a phase's id such as "cup-12.1" finds nothing.
  if (std::from_chars(id.data() + dash + 1, end, week).ptr != end) return {};
  const std::string_view plan = id.substr(0, dash);
  if (const game::EventData* found = game::FindById(table_.menu, plan))
    return Hold(*found, kMenuWeeks.Numbered(week), "primary");
  if (const game::EventData* found = game::FindById(table_.map, plan))
    return Hold(*found, kMapWeeks.Numbered(week), "map");
  return {};
}

}  // namespace server
