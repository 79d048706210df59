#pragma once

#include <string>
#include <string_view>

#include "server/requests/request.h"

namespace server {

// Promotion codes of campaigns (content/server/campaigns.json), which the holder of a brand account may
// redeem. An accepted code comes back as a signed token, by which the game server knows it.
struct Promotions {
  static Answer Campaign(Request& request);
  static Answer Allowance(Request& request);
  static Answer Redeem(Request& request);

  // Takes the token of an accepted code. True once for each code of that campaign: it brings the calling
  // player something now. A code whose token got lost can be entered again until then.
  static bool CashIn(const Request& request, const std::string& token, std::string_view campaignKey);
};

}  // namespace server
