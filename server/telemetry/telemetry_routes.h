/*
 * Declares the route that confirms analytics screen views without keeping them.
 */
#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

std::vector<Route> TelemetryRoutes();

}  // namespace server
