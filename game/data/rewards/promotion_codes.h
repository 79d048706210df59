#pragma once

#include <optional>
#include <string>

#include "game/data/rewards/lootbox.h"

// How a player cashes in a code that he found outside the game: the brand's server knows the campaigns and
// their codes, and the game's own server pays for those that it has accepted.
namespace game {

struct CampaignResponse {
  struct Phase {
    FIELDS(Phase, key, state)
    std::string key, state;
  };
  FIELDS(CampaignResponse, active)
  std::optional<Phase> active;
};

struct AllowanceResponse {
  FIELDS(AllowanceResponse, actualRedemptionCount, maxRedemptionCount, canRedeemCode, alreadyParticipating)
  int actualRedemptionCount = 0, maxRedemptionCount = 0;
  bool canRedeemCode = false, alreadyParticipating = false;
};

struct CodeRedemptionMessage {
  FIELDS(CodeRedemptionMessage, canCode, promotionKey)
  std::string canCode, promotionKey;
};

struct CodeRedemptionResponse {
  FIELDS(CodeRedemptionResponse, status, message, alreadyRedemed, idToken)
  std::string status, message;
  bool alreadyRedemed = false;
  std::string idToken;
};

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
