/*
 * Fills the map badge of one event and fills it again when the clock moves that event into another
 * state. SetContent keeps a copy of the event together with the state it had at that moment, and
 * the player's part and the timer are laid out by that stored state. OnFrame compares it with the
 * state by the clock, then either hides the badge or runs SetContent anew.
 */
#include "game/menus/map/events/map_badge_event.h"

#include "game/data/goals/event_rules.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(MapBadgeEvent);

// Here an event has ended even if its results are not final yet.
MapBadgeEvent::State MapBadgeEvent::StateNow() const {
  // An event without phases counts as ended, so SetContent doesn't reach for its first or last
  // phase.
  const State state = eventData_->phases.empty() ? State::EventEnded : EventService::StateByTime(*eventData_);
  return state == State::EventCooldown ? State::EventEnded : state;
}

void MapBadgeEvent::SetContent(const EventData& eventData) {
  eventData_ = eventData;
  eventState_ = StateNow();
  const EventUIDefinitionData& look = LookOf(*eventData_);
  eventColor_ = look.EventIconColor();
  frame->color = timerViewBg->color = eventColor_;
  webImage->DownloadImage(look.common.logoImageUrl);
  title->text = look.LocalizedName();
  description->text = LocalizationHelper::Find("EVENT_GENERIC_SPECIAL_EVENT_HEADER");
  ShowPointIcon(rewardPointIcon, *eventData_);
  ShowPlayersPart(PlayersPartIn(*eventData_));
  timerView->SetTimeEndCallback({});
  if (eventState_ == State::EventStarting) {
    timerView->CountDown(eventData_->FirstEventPhase()->startTime,
                         LocalizationHelper::Find("EVENT_STARTS_IN"));
  } else {
    // Counts down to the end of the last phase, not of the current one: with three phases, the
    // badge in the first shows the time left for all three. Outside a running phase it gets 0.
    timerView->CountDown(eventState_ == State::PhaseOngoing ? eventData_->LastEventPhase()->endTime : 0);
  }
  Initialize_Shared();
}

void MapBadgeEvent::ShowPlayersPart(const PlayerEventData& part) {
  const bool shown = eventState_ == State::PhaseOngoing && !part.Empty();
  ticketsObject->SetActive(shown);
  rewardsObject->SetActive(shown && !RulesOf(*eventData_).rewardsPerPosition);
  eventTickets->text = EventTicketText(part.ticketCount, InfiniteEventTickets(*eventData_, part));
  eventRewards->text = std::to_string(part.rewardPoints);
}

void MapBadgeEvent::OnFrame() {
  if (!eventData_ || StateNow() == eventState_) return;
  if (StateNow() == State::EventEnded &&
      EventService::GetEventState(&*eventData_) == State::EventNotRegistered)
    return object().SetActive(false);
  // SetContent assigns to eventData_, so it is given a copy and not a reference to the very object
  // it overwrites.
  SetContent(EventData(*eventData_));
}

void MapBadgeEvent::SetAttentionMarker() {
  ShowMarker(EventService::GetEventState(&*eventData_) == State::PhaseClaimable ||
             Flags::IsFlagEnabled(Flags::NewEventRewardsAvailable));
}

}  // namespace game
