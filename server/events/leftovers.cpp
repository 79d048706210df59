/*
 * Works out what an ended event still owes a player: track prizes that he has reached but not
 * collected, and a crate if his vouchers win the raffle. LeftoversOf marks those prizes as claimed
 * in the part it is given, so the caller must keep that part and hand over the box.
 */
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
  // Five vouchers give a chance of 0.1. The time isn't among the dice's inputs, so it doesn't
  // matter when he asks.
  return vouchers > 0 &&
         Dice(request.worldSeed, "raffle", event.id, request.playerId).Chance(kChance * vouchers);
}

}  // namespace

int VouchersOf(const Request& request, const game::EventData& event, const game::PlayerEventData& part) {
  int vouchers = 0;
  // A ridden phase that the event doesn't know brings no vouchers.
  for (const game::PlayerEventData::Phase& ridden : part.phases)
    if (const game::EventPhase* phase = event.FindPhase(ridden.id))
      vouchers += TiersOf(request, event, *phase).GetRewardVouchers(ridden.bestTimeMillis);
  return vouchers;
}

Leftovers LeftoversOf(Request& request, const game::EventData& event, game::PlayerEventData& part) {
  Leftovers owed;
  if (!event.HasEnded() || part.HasUnclaimedPhase()) return owed;
  const bool isTrack = !game::RulesOf(event).rewardsPerPosition;
  for (const game::EventRewardTrackItemData& item : event.rewardTrack) {
    if (!isTrack || item.score > part.rewardPoints || game::Contains(part.claimed, item.score)) continue;
    // Keeps a second call from owing the prize again. The raffle leaves no such mark.
    part.LocalClaimReward(item.score);
    AddOwed(owed.box, [&] { return RewardOf(request, item); });
  }
  owed.raffleWon = WinsInRaffle(request, event, VouchersOf(request, event, part));
  if (owed.raffleWon) AddOwed(owed.box, [&] { return Lootboxes::Roll(request, "LOOTBOX_EPIC"); });
  return owed;
}

}  // namespace server
