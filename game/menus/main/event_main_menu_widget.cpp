/*
 * Fills the menu's event sign and keeps its countdown in step with the event. Changes lead to
 * Refresh, which waits for the event data, shows or hides the button, and writes the standing, the
 * logos and the timer. When a countdown ends, a delayed routine looks the event up again by the
 * kept id and starts the next countdown if the event has moved on. An inactive object only notes
 * that it has to refresh, and makes up for it when enabled.
 */
#include "game/menus/main/event_main_menu_widget.h"

#include "game/data/goals/event_rules.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(EventMainMenuWidget);

using State = EventService::State;

namespace {

const EventData* PrimaryEvent() {
  // Null stands for no event, and task_Refresh then hides the button.
  return EventService::HasEvent() ? EventService::GetEvent(EventService::EventContext::Primary) : nullptr;
}

}  // namespace

void EventMainMenuWidget::OnCreated() {
  EventController::ListenToChanges(*this, [this] { Refresh(); });
  Refresh();
}

void EventMainMenuWidget::OnEnabled() {
  // The exchange clears the note before refreshing, so one missed change leads to one refresh.
  if (std::exchange(needsToRefresh_, false)) Refresh();
}

void EventMainMenuWidget::Refresh() {
  if (!object().IsActive()) {
    needsToRefresh_ = true;
    return;
  }
  // An earlier refresh may still be waiting for data; stopped here, it can't write over the newer
  // one.
  refreshing_.Stop();
  refreshing_ = task_Refresh();
}

Routine EventMainMenuWidget::task_Refresh() {
  auto here = [] { return EventService::EventDataReady; };
  co_await Until(here);
  const EventData* event = PrimaryEvent();
  eventButton->object().SetActive(event != nullptr);
  // The id is kept instead of the pointer, because the delayed routine looks the event up afresh
  // after its wait.
  eventId_ = event ? event->id : "";
  if (!event) co_return;
  eventButton->Init(event);
  ShowStanding(*event);
  for (const Ref<WebImage>& logo : logos)
    ShowWebImage(logo, event->uiDefinition ? event->uiDefinition->common.logoImageUrl : "");
  // Hidden first, so that an event whose rules want no timer doesn't keep the countdown of the one
  // before.
  timerView->object().SetActive(false);
  if (RulesOf(*event).showTimer) SetTime(*event);
}

void EventMainMenuWidget::ShowStanding(const EventData& event) {
  const PlayerEventData part = PlayersPartIn(event);
  ticketBox->SetActive(!part.Empty());
  ticketsText->text = EventTicketText(part.ticketCount, InfiniteEventTickets(event, part));
  rewardPointsText->text = std::to_string(part.rewardPoints);
  const PlayerEventData::Phase* phase = part.LatestRegisteredPhase();
  // Without a registered phase the rank text is made from percentile 0.
  rankText->text = EventRankText(phase ? phase->percentile : 0);
}

void EventMainMenuWidget::SetTime(const EventData& event) {
  currentState_ = EventService::StateByTime(event);
  // The callback is set before the countdown starts, and holds for whichever state is chosen
  // below.
  timerView->SetTimeEndCallback([this] { delayed_ = task_SetTimeWithDelay(2); });
  if (currentState_ == State::EventStarting) {
    const EventPhase* first = event.FirstEventPhase();
    timerView->CountDown(first ? first->startTime : 0, LocalizationHelper::Find("EVENT_STARTS_IN"));
  } else if (currentState_ == State::PhaseOngoing) {
    timerView->CountDown(event.CurrentOrLastPhase()->endTime,
                         LocalizationHelper::Find("EVENT_PHASE_TIME_LEFT"));
  } else if (currentState_ == State::EventCooldown) {
    // In the cooldown the countdown runs to the moment when the last phase's results are final,
    // not to the end of the phase.
    timerView->CountDown(ResultsFinal(*event.LastEventPhase()),
                         LocalizationHelper::Find("EVENT_WAITING_RESULTS"));
  } else {
    timerView->CountDown(0);
  }
  timerView->object().SetActive(true);
}

// A little after the end, when the event's own clock has moved on.
Routine EventMainMenuWidget::task_SetTimeWithDelay(float delay) {
  co_await Seconds(delay);
  const EventData* event = EventService::FindEventById(eventId_);
  if (!event) co_return;
  const EventPhase* phase = event->CurrentPhase();
  // When phase 1 ends and phase 2 follows at once, the state is PhaseOngoing both times. Comparing
  // states alone would then leave the timer at its end, so a running phase counts as a change too.
  const bool nextPhase = currentState_ == State::PhaseOngoing && phase;
  if (EventService::StateByTime(*event) == currentState_ && !nextPhase) co_return;
  EventRefreshHelper::Refresh();
  SetTime(*event);
}

}  // namespace game
