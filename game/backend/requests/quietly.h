#pragma once

#include "game/backend/requests/request_entry.h"

namespace game {

// The errorHandling of a request that the game can do without: when the server doesn't answer or has trouble,
// no popup comes, and nobody asks again.
inline RequestEntry::Actions Quietly() {
  RequestEntry::Actions quietly;
  for (long status : {0, 404, 500, 502, 503, 504, 507}) quietly[status] = {};
  return quietly;
}

}  // namespace game
