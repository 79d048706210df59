/*
 * Pays a track's item at once or, where the server must answer first, announces its type; what
 * isn't goods changes nothing.
 */
#include "game/services/track_claim.h"

#include "game/data/rewards/lootbox_rewards_handler.h"

namespace game {

bool TrackClaim::Begin(const RewardTrackItemBase& item, ItemSource source) {
  using Handler = LootboxRewardsHandler;
  if (!item.IsGoods()) return false;
  if (item.ClaimNeedsServerResponse())
    Handler::Expect(item.type);
  else
    Handler::GiveSingleCurrencyRewards(Handler::CreateCurrencyReward(item), source);
  return true;
}

}  // namespace game
