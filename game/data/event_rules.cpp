/*
 * Works out an event's rules, prizes and the time its results are final.
 */
#include "game/data/event_rules.h"

#include <algorithm>

namespace game {

const Parameters& RulesOf(const EventData& event) {
  static const Parameters ordinary;
  return event.parameters ? *event.parameters : ordinary;
}

// Places count from 0 and scores must ascend, each an exclusive limit: with scores 1, 3 and 10,
// place 2 wins the second prize and place 10 nothing.
const EventRewardTrackItemData* PrizeOfPlace(const std::vector<EventRewardTrackItemData>& prizes, int place) {
  if (place < 0) return nullptr;
  auto won = std::ranges::find_if(prizes, [place](const auto& prize) { return prize.score > place; });
  return won == prizes.end() ? nullptr : &*won;
}

int64_t ResultsFinal(const EventPhase& phase) { return phase.endTime + int64_t{60} * phase.cooldownTime; }
int64_t ResultsFinal(const CustomEventData& event) { return event.endTime + event.cooldownTime; }

}  // namespace game
