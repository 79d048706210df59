#pragma once

#include <optional>
#include <string>

#include "game/data/rewards/lootbox.h"

namespace game {

// An event takes a code that its campaign has accepted, and pays for it.
struct CodeVerifyMessage {
  FIELDS(CodeVerifyMessage, codeToken, eventId)
  std::string codeToken, eventId;
};

struct CodeVerifyResponse {
  FIELDS(CodeVerifyResponse, accepted, rewards)
  bool accepted = false;
  std::optional<LootboxReward> rewards;
};

}  // namespace game
