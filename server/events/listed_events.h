#pragma once

#include "game/data/goals/event_data.h"
#include "server/requests/request.h"

// The events that this request's player may ask about: those of the calendar, and older ones that still owe
// him something. The first two refuse what isn't among them.
namespace server {

const game::EventData& EventOf(std::string_view id);
const game::EventData& EventWithPhase(const std::string& phaseId);
const game::EventData* FindEventWithPhase(const std::string& phaseId);

game::PlayerEventData PartIn(const Request& request, const game::EventData& event);

}  // namespace server
