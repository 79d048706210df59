/*
 * Fetches the list of timed events and works out where the player stands in each. A fetch fills
 * CurrentEvents and then stores one state per event in eventStates_; GetEventState reads that map,
 * so a change in the player's part shows only after RefreshEventState. StateByTime looks at the
 * dates alone and needs no refresh. Which promos were shown is kept in the preferences, and ticket
 * progress in memory by event.
 */
#include "game/services/event_service.h"

#include "engine/core/preferences.h"
#include "engine/text/unicode.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/foundation/flags.h"
#include "game/services/fetch_scope.h"

namespace game {

using engine::Preferences;

SERVICE(9, EventService);

namespace {

constexpr std::string_view kPromosShown = "EVENT_PROMOS_SHOWN";  // ids with commas between them

// The order of the checks decides. Take a player who entered phase 1 of 2, without a result, while
// phase 2 runs: the ids differ, the first phase has started and the last hasn't ended, so he gets
// PhaseNotRegistered and can still enter. The early return for empty `part.phases` is what allows
// back() below.
EventService::State StateOf(const EventData& event) {
  using enum EventService::State;
  const PlayerEventData part = PlayersPartIn(event);
  const EventPhase* last = event.LastEventPhase();
  if (!last || !part.IsRegisteredToEvent(&event) || part.phases.empty()) return EventNotRegistered;
  if (part.LastPhaseClaimed()) return EventEnded;
  const PlayerEventData::Phase& entered = part.phases.back();
  if (event.CurrentPhase() && event.CurrentPhase()->id == entered.id) return PhaseOngoing;
  if (!event.ContainsPhase(entered.id)) return EventNotRegistered;
  // Asked before the dates: otherwise a finished event with a prize left would come out as
  // EventEnded. The cooldown of the last phase counts, even if he entered an earlier one.
  if (entered.HasResult() && last->CooldDownOver()) return PhaseClaimable;
  if (!event.FirstEventPhase()->HasStarted()) return EventStarting;
  if (last->HasEnded()) return last->CooldDownOver() ? EventEnded : EventCooldown;
  return PhaseNotRegistered;
}

}  // namespace

Routine EventService::Async_GetEventData(RunsOn) {
  // Lives until the routine is gone, so EventDataReady turns true only after the states below are
  // refreshed.
  FetchScope fetch(EventDataReady);
  auto take = [](std::vector<EventData>& events) {
    // The track items get the id of their event here, so that one handed on by itself still tells
    // where it belongs.
    for (EventData& event : events)
      for (EventRewardTrackItemData& item : event.rewardTrack) item.eventId = event.id;
    CurrentEvents = std::move(events);
    DataContext::Current().events = &CurrentEvents;
  };
  Request request = Get<std::vector<EventData>>(Url("/api/events/"), NetworkErrorCodes::EventData, take);
  co_await Completed(request);
  for (const EventData& event : CurrentEvents) RefreshEventState(event);
}

bool EventService::HasEvent() {
  return EventDataReady && Flags::IsFlagEnabled(Flags::Event) && !CurrentEvents.empty();
}

const EventData* EventService::FindEventById(std::string_view eventId) {
  return FindById(CurrentEvents, eventId);
}

// With several matches the order of the list decides. Undefined is turned away first, or an event
// of unknown type would match it.
const EventData* EventService::GetEvent(EventContext context) {
  if (context == EventContext::Undefined) return nullptr;
  for (const EventData& event : CurrentEvents)
    if (!event.HasEnded() && GetEventContext(&event) == context) return &event;
  return nullptr;
}

EventService::EventContext EventService::ParseContext(std::string_view name) {
  std::string lower = ToLowerCase(name);
  if (lower == "primary") return EventContext::Primary;
  return lower == "map" ? EventContext::Map : EventContext::Undefined;
}

EventService::EventContext EventService::GetEventContext(const EventData* event) {
  return event ? ParseContext(event->type) : EventContext::Undefined;
}

void EventService::RefreshEventState(const EventData& event) { eventStates_[event.id] = StateOf(event); }

// Custom events go by their dates and never reach the map. For others the stored state wins; the
// dates are only the fallback for an event that hasn't been refreshed.
EventService::State EventService::GetEventState(const EventData* event) {
  using enum State;
  if (!event) return Undefined;
  if (event->IsCustomEvent) {  // its page asks CustomEventDataWrapper, and nothing comes here
    if (!event->HasEnded()) return PhaseOngoing;
    return event->IsOnCooldownTime() ? EventCooldown : EventEnded;
  }
  if (auto known = eventStates_.find(event->id); known != eventStates_.end()) return known->second;
  const EventPhase* last = event->LastEventPhase();
  bool over = event->HasEnded() || (last && last->HasEnded() && last->CooldDownOver());
  return over ? EventEnded : EventNotRegistered;
}

EventService::State EventService::StateByTime(const EventData& event) {
  const EventPhase *first = event.FirstEventPhase(), *last = event.LastEventPhase();
  // An event without phases leaves here as EventStarting, before `last` is used.
  if (!first || !first->HasStarted()) return State::EventStarting;
  if (!last->HasEnded()) return State::PhaseOngoing;
  return event.HasCoolDownTime() && !last->CooldDownOver() ? State::EventCooldown : State::EventEnded;
}

bool EventService::IsPromoShown(const EventData& event) {
  // The commas on both sides make only whole ids match: with "ev12,ev3" stored, the search for
  // ",ev1," in ",ev12,ev3," finds nothing.
  return ("," + Preferences::GetString(kPromosShown) + ",").find("," + event.id + ",") != std::string::npos;
}

// The server is told at each call, but the id is stored once. The first id goes in without a
// comma, later ones after one.
void EventService::SendEventPromoShown(const EventData& event) {
  if (NetworkManager::Instance()) Network().SendPost(Url("/api/event/promo/shown", {{"eventId", event.id}}));
  if (IsPromoShown(event)) return;
  std::string shown = Preferences::GetString(kPromosShown);
  Preferences::SetString(kPromosShown, shown.empty() ? event.id : shown + "," + event.id);
  Preferences::Save();
}

std::vector<TicketsProgress> EventService::GetLastTicketsProgress() {
  std::vector<TicketsProgress> all;
  for (const auto& [eventId, progress] : lastTicketsProgress_) all.push_back(progress);
  return all;
}

void EventService::AddTicketsProgress(const TicketsProgress& progress) {
  // A second entry for the same event replaces the first; nothing is added up.
  lastTicketsProgress_[progress.eventData.id] = progress;
}

}  // namespace game
