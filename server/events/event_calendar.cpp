#include "server/events/event_calendar.h"

#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "server/events/contest_of_phase.h"
#include "server/riders/ghosts.h"

namespace server {

namespace {

constexpr Cycle kMenuWeeks(kWeek), kMapWeeks(kWeek, kWeek / 2);
constexpr int64_t kForPrizes = 4 * kHour;  // at the end of a week, when its results are final
constexpr int kCooldown = 20;              // minutes before they are

game::EventData Hold(const std::vector<game::EventData>& plans, const Period& week, const char* type) {
  game::EventData event = week.Pick(plans);
  event.id += "-" + std::to_string(week.number);
  event.type = type;
  event.startTime = week.start;
  event.endTime = week.end;
  const Period racing{0, week.start, week.end - kForPrizes};
  const int count = static_cast<int>(event.phases.size());
  for (int i = 0; i < count; ++i) {
    game::EventPhase& phase = event.phases[size_t(i)];
    const Period part = racing.Part(i, count);
    phase.id = event.id + "." + std::to_string(i + 1);
    phase.startTime = static_cast<int>(part.start);
    phase.endTime = static_cast<int>(part.end);
    phase.cooldownTime = kCooldown;
    if (phase.fixedBike) phase.fixedBike->phaseId = phase.id;
  }
  return event;
}

}  // namespace

const std::vector<game::EventData>& EventCalendar::At(int64_t now) {
  const Period menu = kMenuWeeks.At(now), map = kMapWeeks.At(now);
  if (!events_.empty() && shown_ == std::pair(menu.number, map.number)) return events_;
  shown_ = {menu.number, map.number};
  events_ = {Hold(table_.menu, menu, "primary"), Hold(table_.map, map, "map"),
             Hold(table_.menu, kMenuWeeks.Numbered(menu.number - 1), "primary"),
             Hold(table_.map, kMapWeeks.Numbered(map.number - 1), "map")};
  return events_;
}

game::EventRewardTiers TiersOf(const Request& request, const game::EventData& event,
                               const game::EventPhase& phase) {
  game::EventRewardTiers tiers = event.rewardTiers.value_or(game::EventRewardTiers());
  tiers.phaseId = phase.id;
  const game::LevelData* level = game::LevelData::FindLevel(phase.track);
  const Course* course = level ? request.ghosts->FindCourse(level->scene) : nullptr;
  if (!course) return tiers;
  const float good = course->Time(Course::kGood, PowerIn(request, phase));
  for (game::EventRewardTier& tier : tiers.tiers)
    tier.time = static_cast<int>(good * static_cast<float>(tier.time) / 100);
  return tiers;
}

}  // namespace server
