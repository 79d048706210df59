/*
 * Finds events by their own id or by that of a phase, in the list that the current DataContext
 * points to. The results point into that list and hold only as long as it does.
 */
#include "server/events/listed_events.h"

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "server/storage/account.h"

namespace server {

using game::EventData;

const EventData& EventOf(std::string_view id) {
  const EventData* event = game::FindById(*game::DataContext::Current().events, id);
  if (!event) throw Refusal(410, "there is no such event any more");
  return *event;
}

const EventData* FindEventWithPhase(const std::string& phaseId) {
  for (const EventData& event : *game::DataContext::Current().events)
    if (event.ContainsPhase(phaseId)) return &event;
  return nullptr;
}

const EventData& EventWithPhase(const std::string& phaseId) {
  if (const EventData* event = FindEventWithPhase(phaseId)) return *event;
  throw Refusal(410, "there is no such phase any more");
}

// Returns a copy, so whoever changes it must write it back.
game::PlayerEventData PartIn(const Request& request, const EventData& event) {
  return request.account->player.GetPlayerEventData(&event);
}

}  // namespace server
