#pragma once

#include <string_view>
#include <vector>

#include "engine/core/routine.h"
#include "game/data/event_data.h"

namespace game {

// The events that are on. The server holds none yet, so nothing is fetched and the list stays empty.
struct EventService {
  enum class EventContext { Undefined, Primary, Map };  // where the menus show an event

  static inline bool EventDataReady = true;
  static inline std::vector<EventData> CurrentEvents;
  static engine::Routine Async_GetEventData(engine::Component&) { co_return; }

  // What the last race has brought of tickets, by event id, for the results to count up.
  static inline OrderedMap<std::string, TicketsProgress> LastTicketsProgress;
  static void AddTicketsProgress(const TicketsProgress& progress) {
    LastTicketsProgress[progress.eventData.id] = progress;
  }
  static void ClearTicketsProgress() { LastTicketsProgress.clear(); }

  static bool HasEvent();
  static const EventData* FindEventById(std::string_view eventId);
  static const EventData* GetEvent(EventContext context);  // the first one that is shown there
  static EventContext ParseContext(std::string_view name);
  static EventContext GetEventContext(const EventData* event);

  // Each event is promoted once on a device.
  static bool IsPromoShown(const EventData& event);
  static void SendEventPromoShown(const EventData& event);
};
ENUM_NAMES(EventService::EventContext, Undefined, Primary, Map)

}  // namespace game
