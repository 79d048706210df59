#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// Other riders' cards and recordings.
std::vector<Route> RiderRoutes();

}  // namespace server
