#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// Opponents and results.
std::vector<Route> RaceRoutes();

}  // namespace server
