#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// The reputation track.
std::vector<Route> RewardRoutes();

}  // namespace server
