#pragma once

#include <vector>

#include "server/requests/request.h"

namespace server {

// What the game asks of the login service without showing a page: whether a session still holds, new tokens,
// its end, the letter for a password, the rules of an event, and promotion codes.
std::vector<Route> SessionRoutes();

}  // namespace server
