#include "game/services/track_claim.h"

#include "game/data/rewards/lootbox_rewards_handler.h"

namespace game {

bool TrackClaim::Begin(const RewardTrackItemBase& item, ItemSource source) {
  using Handler = LootboxRewardsHandler;
  using enum RewardTrackItemBase::GoalType;
  if (!item.ClaimNeedsServerResponse()) {
    Handler::GiveSingleCurrencyRewards(Handler::CreateCurrencyReward(item), source);
    return true;
  }
  if (item.Goal() != Lootbox && item.Goal() != UnlockClothing && item.Goal() != UnlockClothingCustomVisuals &&
      item.Goal() != UnlockTrailEffect)
    return false;
  Handler::Expect(item.type);
  return true;
}

}  // namespace game
