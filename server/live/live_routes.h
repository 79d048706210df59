#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// Events, challenges, season, shop and teams.
std::vector<Route> LiveRoutes();

}  // namespace server
