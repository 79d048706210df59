#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// Record, profile, tutorial and alerts.
std::vector<Route> PlayerRoutes();

}  // namespace server
