/*
 * Settles what applies to an event where its data leaves something open, and works out prizes,
 * points and the time at which results are final. The functions keep no state beyond two constant
 * fallbacks for missing rules and texts.
 */
#include "game/data/goals/event_rules.h"

#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"

namespace game {

// The reference leads into the event when that has parameters, so it must not outlive the event.
const Parameters& RulesOf(const EventData& event) {
  static const Parameters ordinary;
  return event.parameters ? *event.parameters : ordinary;
}

const EventUIDefinitionData& LookOf(const EventData& event) {
  static const EventUIDefinitionData blank;
  return event.uiDefinition ? *event.uiDefinition : blank;
}

std::string PhaseName(const EventData& event, const EventPhase& phase) {
  const std::string number = phase.phaseIndexOverride.empty()
                                 ? std::to_string(event.FindPhaseIndex(phase.id) + 1)
                                 : phase.phaseIndexOverride;
  return LookOf(event).LocalizedPhaseDurationCaption() + " " + number;
}

PlayerEventData PlayersPartIn(const EventData& event) {
  const PlayerData* player = DataContext::Current().player;
  return player ? player->GetPlayerEventData(&event) : PlayerEventData();
}

// The first match is the best prize only while scores rise along the list: with 1, 3 and 10, place
// 2 gets the second prize and place 10 none.
const EventRewardTrackItemData* PrizeOfPlace(const std::vector<EventRewardTrackItemData>& prizes, int place) {
  if (place < 0) return nullptr;
  auto won = std::ranges::find_if(prizes, [place](const auto& prize) { return prize.score > place; });
  return won == prizes.end() ? nullptr : &*won;
}

// With 60000 of his own against 58000, 59000 and 61000 the result is 59000. Rows without a time
// cannot raise the maximum above 0.
int NextTimeToBeat(const EventLeaderboardEntryData::Rows& others, int ownTime) {
  int next = 0;
  for (const EventLeaderboardEntryData& row : others)
    if (!row.player && (ownTime <= 0 || row.raceTime < ownTime)) next = std::max(next, row.raceTime);
  return next;
}

int PointsFor(const EventData& event, const EventRewardTiers& tiers, const EventRide& ride) {
  const Parameters& rules = RulesOf(event);
  // Time tiers go first unless the event pays by position; after them, stars go before place.
  if (tiers.CanGetRewardPoints() && !rules.rewardsPerPosition) return tiers.GetRewardPoints(ride.time);
  return rules.starsAsRewardPoints ? ride.stars : event.GetRewardPoints(ride.place);
}

// The 64-bit 60 keeps the product from overflowing an int.
int64_t ResultsFinal(const EventPhase& phase) { return phase.endTime + int64_t{60} * phase.cooldownTime; }
int64_t ResultsFinal(const CustomEventData& event) { return event.endTime + event.cooldownTime; }

}  // namespace game
