#pragma once

#include <functional>
#include <optional>
#include <string>

#include "game/backend/service_base.h"
#include "game/data/lootbox_rewards_handler.h"

namespace game {

struct RewardTrackItemBase;

// Collects what the player has earned along the way and the server has to grant.
class LootboxService : public Service<LootboxService> {
 public:
  explicit LootboxService(NetworkClient& client) : Service(client) {
    LootboxRewardsHandler::ClearLastRewards();
  }

  // A reward of the reputation track, named by its score. Money is the player's at once and confirmed in the
  // background; for everything else `onComplete` runs when the server has answered.
  static engine::Routine Async_SendClaim_RepTrack(engine::Component& host, int reputation,
                                                  const RewardTrackItemBase* item,
                                                  std::function<void()> onComplete = {});

  // What the last claim brought, until somebody has shown it.
  static std::optional<LootboxReward>& LastRewards() { return LootboxRewardsHandler::lastRewards; }
};

}  // namespace game
