/*
 * Watches the countdown of an event's present state and sets off what follows it.
 * EventRefreshHelper waits for the event data, keeps a copy of the event with its state, and
 * checks now and then in OnFrame whether that state is over. UpdateTimer then either refreshes the
 * helper or calls EventController, which closes the event's page and fetches the events or opens
 * the next view. A fetch ends in another Refresh, which picks up the new state.
 */
#include "engine/core/time.h"
#include "game/backend/requests/network_client.h"
#include "game/data/data_context.h"
#include "game/data/goals/event_rules.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/map_event_calls.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/flags.h"
#include "game/services/code_redemption_service.h"
#include "game/ui/page_manager.h"
#include "game/widgets/helpers/event_object_helper.h"

// What happens to an event when its time runs out.
namespace game {

COMPONENT(EventRefreshHelper);

using State = EventService::State;
using Context = EventService::EventContext;

namespace {
// Negative once the moment has passed, which IsOver relies on.
double Until(int64_t time) { return static_cast<double>(time - DataContext::Current().Now()); }
}  // namespace

// Gives 0 when the named phase isn't the current one, so the time of another phase is never taken
// for it.
double EventController::GetPhaseTimeLeft(const EventData& event, std::string_view phaseId) {
  const EventPhase* current = event.CurrentPhase();
  return current && current->id == phaseId ? Until(current->endTime) : 0;
}

double EventController::GetEventLeadTimeLeft(const EventData& event) {
  return event.FirstEventPhase() ? Until(event.FirstEventPhase()->startTime) : 0;
}

double EventController::GetEventTimeLeft(const EventData& event) { return Until(event.endTime); }

double EventController::GetCooldownTimeLeft(const EventData& event) {
  const EventPhase* last = event.LastEventPhase();
  return last ? Until(ResultsFinal(*last)) : 0;
}

// The answer tells OnPhaseTimeEnded whether the player had the event open, so it has to be taken
// before the page is gone.
bool EventController::CloseTopmostEventPage() {
  if (!PageManager::IsTopmostPageOfId("EVENT")) return false;
  PageManager::CloseOverlay();
  return true;
}

void EventController::OnEventTimeEnded(const EventData& event) {
  CloseTopmostEventPage();
  if (EventService::GetEventContext(&event) == Context::Primary)
    task_FetchEventsAnew(*NetworkClient::Instance(), event.id);
}

// The id is taken by value, since the caller's event may no longer exist when the first wait is
// over.
Routine EventController::task_FetchEventsAnew(RunsOn host, std::string eventId) {
  BusyScope busy;
  co_await EventService::Async_GetEventData(host);
  const EventData* next = EventService::GetEvent(Context::Primary);
  if (next && Flags::IsFlagEnabled(Flags::CodeRedemption))
    co_await CodeRedemptionService::Async_GetCampaign(host, std::string(next->campaignKey));
  next = EventService::GetEvent(Context::Primary);  // the list may have come anew meanwhile
  // When no primary event is left, the flags are refreshed for the one that has just ended, if it
  // can still be found.
  const EventData* event = next ? next : EventService::FindEventById(eventId);
  if (event) RefreshEventFlags(*event);
  EventRefreshHelper::Refresh();
  EventObjectHelper::Refresh();
  NotifyListeners();
}

void EventController::OnEventLeadTimeEnded(const EventData& event) {
  // Brought up to date before the view opens, so that the view meets the new state.
  EventService::RefreshEventState(event);
  CloseTopmostEventPage();
  OpenEventView(event);
  NotifyListeners();
}

void EventController::OnPhaseTimeEnded(const EventData& event) {
  const bool wasOpen = CloseTopmostEventPage();
  Context context = EventService::GetEventContext(&event);
  if (context == Context::Undefined) return;
  EventService::RefreshEventState(event);
  // A map event is looked at when its panel was open, which is hidden here; for others the closed
  // page decides.
  const bool looksAtIt = context == Context::Map ? Upstairs<MapEventCalls>().HideOpenPanel() : wasOpen;
  const bool hasWon = EventService::GetEventState(&event) == State::PhaseClaimable;
  // A player who is elsewhere gets no popup. The flag keeps whether there is something to claim:
  // with a closed map panel and a claimable phase it becomes true and nothing opens.
  if (!looksAtIt) return Flags::SetLocalFlag(Flags::EventPhaseEnded, hasWon);
  hasWon ? ShowPhaseCompletePopup(event) : OpenEventView(event);
  if (context == Context::Primary) NotifyListeners();
}

void EventRefreshHelper::Refresh() {
  // Calls that come while one refresh still waits for the data are covered by that one.
  if (instance_ && !instance_->refreshing_) instance_->task_Refresh();
}

Routine EventRefreshHelper::task_Refresh() {
  refreshing_ = true;
  auto known = [] { return EventService::EventDataReady; };
  co_await engine::Until(known);
  refreshing_ = false;
  const EventData* event = EventService::HasEvent() ? EventService::GetEvent(eventContext) : nullptr;
  if (!event) co_return;
  // A copy, because the service's events may be replaced while the countdown runs.
  event_ = *event;
  EventService::RefreshEventState(*event);
  State state = EventService::GetEventState(event);
  // The same state leaves the timer as it is. That is why UpdateTimer resets state_ where the next
  // event or phase may begin with the same one, as when one ongoing phase follows another.
  if (state == state_) co_return;
  state_ = state;
  running_ = HasTimeToWatch();
  // Checked at once, so a time that is already over doesn't wait for the next threshold.
  if (running_) UpdateTimer();
}

bool EventRefreshHelper::HasTimeToWatch() {
  switch (state_) {
    case State::PhaseOngoing:
      // Remembered so that later checks ask about this phase, even when another has become the
      // current one.
      phaseId_ = event_->CurrentPhase() ? event_->CurrentPhase()->id : "";
      return !phaseId_.empty();
    case State::EventStarting:
      return true;
    case State::EventNotRegistered:
    case State::EventEnded:
    case State::EventCooldown:
      // A time already past isn't watched, which prevents a loop: if a fetch brings back the same
      // unregistered event with -5 left, the watch stops here and doesn't fetch again.
      return TimeLeft() >= 0;
    default:
      return false;
  }
}

void EventRefreshHelper::OnFrame() {
  if (!running_) return;
  // Unscaled time, so the checks don't depend on the game's time scale.
  updateTimer_ += engine::Time::unscaledDelta;
  if (updateTimer_ <= UPDATE_THRESHOLD) return;
  updateTimer_ = 0;
  UpdateTimer();
}

double EventRefreshHelper::TimeLeft() const {
  switch (state_) {
    case State::PhaseOngoing:
      return EventController::GetPhaseTimeLeft(*event_, phaseId_);
    case State::EventNotRegistered:  // nobody can join after the last phase
      return event_->LastEventPhase() ? Until(event_->LastEventPhase()->endTime) : 0;
    case State::EventEnded:
      return EventController::GetEventTimeLeft(*event_);
    case State::EventStarting:
      return EventController::GetEventLeadTimeLeft(*event_);
    case State::EventCooldown:
      return EventController::GetCooldownTimeLeft(*event_);
    default:
      return 0;
  }
}

// For the rules of events a moment has passed a second after its countdown is at zero. A new state that is
// asked for earlier is still the old one.
bool EventRefreshHelper::IsOver() const {
  if (state_ != State::PhaseOngoing) return TimeLeft() < 0;
  // A phase that is no longer in the event counts as over.
  const EventPhase* phase = event_->FindPhase(phaseId_);
  return !phase || phase->HasEnded();
}

void EventRefreshHelper::UpdateTimer() {
  if (!IsOver()) return;
  // Switched off before the handlers run, since they can lead to a Refresh that switches it on for
  // the next state.
  running_ = false;
  // The handlers get a copy of their own, as a Refresh they cause may overwrite event_.
  const EventData event = *event_;
  switch (state_) {
    case State::EventNotRegistered:
      state_ = State::Undefined;  // the next event begins with the same one
      return EventController::OnEventTimeEnded(event);
    case State::EventEnded:
      return EventController::OnEventTimeEnded(event);
    case State::EventStarting:
      return EventController::OnEventLeadTimeEnded(event);
    case State::EventCooldown:
      return EventController::OnPhaseTimeEnded(event);
    default:  // the phase is over: what comes next begins with the next state, or the next phase
      state_ = State::Undefined;
      return Refresh();
  }
}

}  // namespace game
