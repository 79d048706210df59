#include "server/events/leftovers.h"

#include <algorithm>

#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "server/calendar/dice.h"
#include "server/events/contest_of_phase.h"
#include "server/rewards/goods.h"
#include "server/rewards/lootboxes.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"

namespace server {

namespace {

bool WinsInRaffle(const Request& request, const game::EventData& event, int vouchers) {
  constexpr double kChance = 0.02;  // of each voucher
  return vouchers > 0 &&
         Dice(request.worldSeed, "raffle", event.id, request.playerId).Chance(kChance * vouchers);
}

}  // namespace

int VouchersOf(const Request& request, const game::EventData& event, const game::PlayerEventData& part) {
  int vouchers = 0;
  for (const game::PlayerEventData::Phase& ridden : part.phases)
    if (const game::EventPhase* phase = event.FindPhase(ridden.id))
      vouchers += TiersOf(request, event, *phase).GetRewardVouchers(ridden.bestTimeMillis);
  return vouchers;
}

game::LootboxReward LeftoversOf(Request& request, const game::EventData& event, game::PlayerEventData& part) {
  game::LootboxReward box;
  if (!event.HasEnded() || part.HasUnclaimedPhase()) return box;
  const bool isTrack = !game::RulesOf(event).rewardsPerPosition;
  for (const game::EventRewardTrackItemData& item : event.rewardTrack) {
    if (!isTrack || item.score > part.rewardPoints || game::Contains(part.claimed, item.score)) continue;
    part.LocalClaimReward(item.score);
    Add(box, RewardOf(request, item));
  }
  if (WinsInRaffle(request, event, VouchersOf(request, event, part)))
    Add(box, Lootboxes::Roll(request, "LOOTBOX_EPIC"));
  return box;
}

void HandOverLeftovers(Request& request, const game::EventData& event, game::PlayerEventData& part) {
  constexpr const char* kBox = "event.leftovers";  // the offer of the shop whose box the game shows
  game::LootboxReward box = LeftoversOf(request, event, part);
  if (HoldsNothing(box)) return;
  request.account->player.unfinishedPurchases.push_back(
      {kBox, Prepare(request, std::move(box)), "event." + event.id});
}

}  // namespace server
