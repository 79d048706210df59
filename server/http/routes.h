#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// What the server answers. The first route that covers a request gets it.
std::vector<Route> AllRoutes();

}  // namespace server
