#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// Grants, resets, the clock and the bot: only a server for developers knows them.
std::vector<Route> DeveloperRoutes();

}  // namespace server
