/*
 * Fills the header and the rank widget of the map's event from the event data and the player's
 * record. The header is set in one call and shows the latest registered phase. The rank widget is
 * set in separate calls for times, ranks and points, where times and ranks follow the phase passed
 * in, while points follow the latest registered one. A missing phase or result is turned into
 * zeros or hidden parts, so callers may pass a null phase.
 */
#include "game/menus/map/events/map_event_bars.h"

#include "game/data/goals/event_rules.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/text/time_utils.h"
#include "game/services/event_service.h"

namespace game {

COMPONENT(MapEventHeaderBar);
COMPONENT(MapEventRankWidget);
COMPONENT(MapEventBottomBar);

using State = EventService::State;

// The state comes from GetEventState, which also knows the player's side, such as whether he has
// registered.
void MapEventHeaderBar::SetContent(const EventData& event, const PlayerEventData& record) {
  const State state = EventService::GetEventState(&event);
  ShowTime(event, state == State::PhaseOngoing);

  const PlayerEventData::Phase* latest = record.LatestRegisteredPhase();
  topText->text = EventRankText(latest ? latest->percentile : 0);
  const bool byStars = RulesOf(event).starBasedLeaderboard;
  rankWidget->SetActive(!byStars);

  const bool infinite = InfiniteEventTickets(event, record);
  // Tickets are shown in every state but before the start and after the end, so also when the
  // player hasn't registered or has something to claim.
  const bool races = state != State::EventEnded && state != State::EventStarting;
  ticketsObject->SetActive(races);
  ticketAmountText->text = EventTicketText(record.ticketCount, infinite);
  // Fragments add up to a ticket, so they are left out where tickets are infinite.
  eventTicketFragmentWidget->object().SetActive(races && !infinite && event.EventSupportsPVPFragments());
  eventTicketFragmentWidget->SetTicketProgress(record);

  rewardAmountText->text = std::to_string(record.rewardPoints);
  rewardAmountText->object().Parent()->SetActive(!RulesOf(event).rewardsPerPosition);  // none are given there
  ShowPointIcon(rewardPointIcon, event);
}

void MapEventHeaderBar::ShowTime(const EventData& event, bool running) {
  const EventPhase* phase = event.CurrentOrLastPhase();
  // Hidden before the early return, so a bar from an earlier call doesn't stay behind when nothing
  // runs.
  timerBar->SetActive(running && phase);
  if (!running || !phase) return;
  timerView->CountDown(phase->endTime);
}

namespace {

// False for a null phase and for a player who hasn't registered in one.
bool IsLatest(const PlayerEventData& record, const EventPhase* phase) {
  const PlayerEventData::Phase* latest = record.LatestRegisteredPhase();
  return phase && latest && latest->id == phase->id;
}

const PlayerEventData::Phase* ResultIn(const PlayerEventData& record, const EventPhase* phase) {
  return phase ? record.FindPhase(phase->id) : nullptr;
}

void ShowPoints(const Ref<Text>& label, int points) {
  // Zero hides the label altogether, which is how SetPoints clears it; 15 gives "+15".
  label->object().SetActive(points > 0);
  label->text = "+" + std::to_string(points);
}

}  // namespace

void MapEventRankWidget::SetActive(bool active) { canvasGroup->object().SetActive(active); }

void MapEventRankWidget::SetTimes(const PlayerEventData& record, const EventPhase* phase) {
  const PlayerEventData::Phase* result = ResultIn(record, phase);
  // Having a result isn't enough for a next time. With results in phases 1 and 2, choosing 1 shows
  // its best time, but a next time of 0 at an alpha of 0.2; choosing 2 shows both in full.
  const bool latest = result && IsLatest(record, phase);
  bestTimeText->text = TimeUtils::MillisToFormattedEventTime(result ? result->bestTimeMillis : 0);
  nextTimeText->text = TimeUtils::MillisToFormattedEventTime(latest ? result->GetNextTimeMillis() : 0);
  nextCanvasGroup->alpha = latest ? 1 : 0.2f;
}

void MapEventRankWidget::SetRanks(const PlayerEventData& record, const EventPhase* phase) {
  const PlayerEventData::Phase* result = ResultIn(record, phase);
  const bool latest = result && IsLatest(record, phase);
  bestTimeRankText->text = EventRankText(result ? result->percentile : 0);
  const int next = latest ? result->GetNextRank() : 0;
  // The parent is switched, not the label, so what sits beside the label goes with it.
  nextTimeRankText->object().Parent()->SetActive(next > 0);  // with its trophy
  nextTimeRankText->text = EventRankText(next);
}

void MapEventRankWidget::SetPoints(const EventData& event, const PlayerEventData& record) {
  const PlayerEventData::Phase* latest = record.LatestRegisteredPhase();
  // Without reward tiers, or with tiers that can't give points, both labels get 0 and disappear.
  const bool pays = latest && event.rewardTiers && event.rewardTiers->CanGetRewardPoints();
  ShowPoints(currentPointsLabel, pays ? latest->GetRewardPoints() : 0);
  ShowPoints(nextPointsLabel, pays ? latest->GetNextRewardPoints() : 0);
}

}  // namespace game
