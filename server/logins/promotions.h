#pragma once

#include "server/requests/request.h"

namespace server {

// Promotion codes of campaigns (content/server/campaigns.json), which the holder of a brand account may
// redeem. An accepted code comes back as a signed token, by which the game server knows it.
struct Promotions {
  static Answer Campaign(Request& request);
  static Answer Allowance(Request& request);
  static Answer Redeem(Request& request);
};

}  // namespace server
