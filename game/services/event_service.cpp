#include "game/services/event_service.h"

#include "engine/core/preferences.h"
#include "engine/text/unicode.h"
#include "game/foundation/flags.h"

namespace game {

using engine::Preferences;

namespace {
constexpr std::string_view kPromosShown = "EVENT_PROMOS_SHOWN";  // ids with commas between them
}

bool EventService::HasEvent() {
  return EventDataReady && Flags::IsFlagEnabled(Flags::Event) && !CurrentEvents.empty();
}

const EventData* EventService::FindEventById(std::string_view eventId) {
  for (const EventData& event : CurrentEvents)
    if (!eventId.empty() && event.id == eventId) return &event;
  return nullptr;
}

const EventData* EventService::GetEvent(EventContext context) {
  for (const EventData& event : CurrentEvents)
    if (GetEventContext(&event) == context) return &event;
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

bool EventService::IsPromoShown(const EventData& event) {
  return ("," + Preferences::GetString(kPromosShown) + ",").find("," + event.id + ",") != std::string::npos;
}

void EventService::SendEventPromoShown(const EventData& event) {
  if (IsPromoShown(event)) return;
  std::string shown = Preferences::GetString(kPromosShown);
  Preferences::SetString(kPromosShown, shown.empty() ? event.id : shown + "," + event.id);
  Preferences::Save();
}

}  // namespace game
