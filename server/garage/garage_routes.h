#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// Bikes, upgrades, skins and mentors.
std::vector<Route> GarageRoutes();

}  // namespace server
