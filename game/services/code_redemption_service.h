#pragma once

#include <optional>
#include <string>

#include "game/backend/requests/service_base.h"
#include "game/data/rewards/lootbox.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

// Whether codes are taken at the moment.
struct CodeCampaign {
  bool asking = false;         // its status is on the way
  bool ready = false;          // one is running, and the player's allowance is known
  bool canRedeemCode = false;  // he has codes left
  int codesLeft = 0;           // not above 0 where the campaign names no limit
  std::string promotionKey;    // of the last one that ran
};

// Promotion codes for events. Whoever is signed in with a brand account redeems them there; the game server
// then gives what the code is worth.
class CodeRedemptionService : public Service<CodeRedemptionService> {
 public:
  using CodeRedemptionResult = AnalyticsHit::CodeRedemptionResult;

  explicit CodeRedemptionService(NetworkClient& client) : Service(client) { campaign = {}; }

  static bool CampaignQueried() { return !campaign.asking; }  // also when the answer was that none is running
  static bool CampaignStatusReady() { return campaign.ready; }  // nothing calls it
  static bool CampaignActive() { return campaign.ready && !campaign.promotionKey.empty(); }
  static bool CanRedeemCode() { return campaign.ready && campaign.canRedeemCode; }
  static CodeRedemptionResult LastCodeRedemptionResult();
  static const LootboxReward* LastCodeRedemptionRewards();

  static Routine Async_GetCampaign(RunsOn host, std::string campaignKey);
  // The caller gives the player the rewards of a success.
  static Routine Async_RedeemCode(RunsOn host, std::string eventId, std::string code);

  static inline CodeCampaign campaign;

 private:
  static void Note(CodeRedemptionResult result, std::optional<LootboxReward> rewards = {});

  CodeRedemptionResult lastRedemptionResult_ = CodeRedemptionResult::Undefined;
  std::optional<LootboxReward> lastRedemptionRewards_;
};

}  // namespace game
