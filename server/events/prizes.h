#pragma once

#include "server/subjects/subject.h"

namespace server {

// What an event brings: the claims of its phases, of the prizes on its track, and of codes.
std::vector<Route> PrizeRoutes();

// Whether a phase whose results are final has earned him anything.
bool HasPrize(const Request& request, const game::EventData& event, const game::PlayerEventData& part,
              const game::PlayerEventData::Phase& ridden);

}  // namespace server
