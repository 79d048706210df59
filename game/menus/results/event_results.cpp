/*
 * Fills the event part of the results from the current race. Initialize treats a custom event and
 * a regular one independently, each with its own source for the player's state. Both paths end in
 * the info panel and a race button that calls RaceAgain; for regular events the rules decide which
 * panel layout and which button are used.
 */
#include "game/menus/results/event_results.h"

#include "game/audio/ui_sounds.h"
#include "game/data/goals/custom_event.h"
#include "game/data/goals/event_rules.h"
#include "game/data/races/race_event.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/menus/results/next_race_junction.h"
#include "game/services/custom_events_service.h"

namespace game {

COMPONENT(EventResults);

namespace {

void RaceAgain() {
  UISounds::Play(AudioEnum::StartRace);
  NextRaceJunction::NextRace();
}

int RankOf(const EventData& event, int time) {
  // -1 marks events whose stars serve as reward points, and 0 an event without reward tiers.
  if (RulesOf(event).starsAsRewardPoints) return -1;
  return event.rewardTiers ? event.rewardTiers->GetRank(time) : 0;
}

}  // namespace

// Only a regular event can give true. A race with custom data alone returns false after its panel
// has been filled, and so does an event that rewards by position.
bool EventResults::Initialize(int timeInMillis) {
  const RaceEvent& race = *RaceEvent::Current();
  if (race.CustomEventData) ShowCustomEvent(race.CustomEventData);
  if (!race.EventData) return false;
  ShowEvent(*race.EventData, timeInMillis);
  return !RulesOf(*race.EventData).rewardsPerPosition;
}

void EventResults::ShowEvent(const EventData& event, int timeInMillis) {
  const Parameters& rules = RulesOf(event);
  const PlayerEventData state = PlayersPartIn(event);
  // Without a registered phase an empty one stands in, so the code below can read its fields
  // unchecked.
  const PlayerEventData::Phase phase =
      state.LatestRegisteredPhase() ? *state.LatestRegisteredPhase() : PlayerEventData::Phase();
  const bool infinite = InfiniteEventTickets(event, state);
  const bool pointsForTime = event.rewardTiers && event.rewardTiers->CanGetRewardPoints();
  // With tiers that give points, this race's own time counts, otherwise the best of the phase:
  // 62000 ms against a best of 60000 scores 62000 in the first case and 60000 in the second.
  const int score = pointsForTime ? timeInMillis : phase.bestTimeMillis;

  info->object().SetActive(true);
  if (rules.starBasedLeaderboard) {
    info->InitializeStarBasedEvent(state.ticketCount, infinite);
  } else if (rules.rewardsPerPosition) {
    info->InitializeQuickEvent(state.newBestTime, state.ticketCount, infinite, phase.bestTimeMillis);
  } else {
    const int rank = state.newBestTime ? phase.percentile : RankOf(event, score);  // a record's is known
    info->Initialize(phase.bestTimeMillis, rank, phase.percentile, state.ticketCount, state.newBestTime,
                     infinite);
  }
  leaderboard->object().SetActive(!rules.starBasedLeaderboard && !rules.rewardsPerPosition);
  if (!rules.starBasedLeaderboard) leaderboard->Initialize(event, score);

  EventRaceButton& button = rules.rewardsPerPosition ? *raceEventButton : *eventRaceButton;
  button.object().SetActive(true);
  button.Initialize(event, RaceAgain, false);
}

void EventResults::ShowCustomEvent(const std::shared_ptr<const CustomEventData>& event) {
  const PlayerEventData* state = CustomEventsService::GetCustomEventState(event->id);
  // Without a stored state the info panel and the button are left as they were.
  if (!state) return;
  const PlayerEventData::Phase* phase = state->LatestRegisteredPhase();
  info->object().SetActive(true);
  info->InitializeQuickEvent(state->newBestTime, state->ticketCount, false,
                             phase ? phase->bestTimeMillis : 0);
  raceEventButton->object().SetActive(true);
  raceEventButton->InitializeCustomEvent(event, RaceAgain);
}

}  // namespace game
