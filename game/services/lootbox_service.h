#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/backend/requests/service_base.h"
#include "game/data/rewards/lootbox_rewards_handler.h"

namespace game {

struct ChallengeMission;
struct RewardTrackItemBase;

// Collects what the player has earned along the way and the server has to grant. The answer reaches his
// record whatever becomes of the screen that asked; `onComplete` runs after that, and not when the claim has
// failed. What it brought stands in LastRewards. A screen that opens a box meanwhile gives it the routine, so
// that the box hears of a failure.
class LootboxService : public Service<LootboxService> {
 public:
  explicit LootboxService(NetworkClient& client) : Service(client) {
    LootboxRewardsHandler::ClearLastRewards();
  }
  using Callback = std::function<void()>;

  // A reward of the reputation track, named by its score. Money is the player's at once and confirmed in the
  // background, without `onComplete`. `lootboxOverride` is another look for its box.
  static Routine Async_SendClaim_RepTrack(RunsOn, int reputation, const RewardTrackItemBase* item,
                                          Callback onComplete = {}, std::string lootboxOverride = {});
  // A day of the loyalty track, by its place.
  static Routine Async_SendClaim_LoyaltyRewardTrack(RunsOn, int index, const RewardTrackItemBase* item,
                                                    Callback onComplete = {});
  // The box of a mission of the main story, or of a storyline when that is named.
  static Routine Async_SendClaimLootbox_PveMission(RunsOn, std::string missionId, Callback onComplete,
                                                   std::string visualization, std::string storylineId = {});
  // A box of the team's board. Missions that are due but not collected yet are paid with it.
  static Routine Async_SendClaimLootbox_TeamsBoard(RunsOn, std::string lootboxId,
                                                   std::vector<std::string> unclaimedMissions,
                                                   Callback onComplete, std::string visualization);
  static Routine Async_SendClaimLootbox_ChallengeMission(RunsOn, std::string challengeId,
                                                         const ChallengeMission& challengeMission,
                                                         Callback onComplete = {});
  // A box that needs no claim.
  static void SetupLocalLootbox(LootboxReward rewards, std::string lootboxVisual);

  // What the last claim brought, until somebody has shown it.
  static std::optional<LootboxReward>& LastRewards() { return LootboxRewardsHandler::lastRewards; }
};

}  // namespace game
