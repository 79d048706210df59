#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// The service for brand accounts that stands beside the game server: its pages, and what the game asks of it.
std::vector<Route> LoginRoutes();

}  // namespace server
