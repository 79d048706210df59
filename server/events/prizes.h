#pragma once

#include "server/subjects/subject.h"

namespace server {

// What an event brings: the claims of its phases, of the prizes on its track, and of codes.
std::vector<Route> PrizeRoutes();

}  // namespace server
