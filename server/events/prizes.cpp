/*
 * Hands out what events have earned a player, on three requests: for a ridden phase, for a prize
 * on the track and for a promotion code. Each handler changes a copy of his part, syncs it once
 * the claim is marked, and gives the goods. A claim that isn't due, or is made twice, gets an
 * ordinary answer without goods. Events that reward places pay through their phases only; in the
 * others a phase pays by its tier and the track by points.
 */
#include "server/events/prizes.h"

#include <algorithm>

#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/rewards/promotion_codes.h"
#include "server/events/contest_of_phase.h"
#include "server/events/leftovers.h"
#include "server/events/listed_events.h"
#include "server/logins/promotions.h"
#include "server/rewards/goods.h"
#include "server/rewards/lootboxes.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"

namespace server {

namespace {

using game::EventData;
using game::EventPhase;
using game::PlayerEventData;

// Null when his place brings nothing. The time is that of the phase, but the points are those of
// the whole event, and the event's rules decide which of them counts.
const game::EventRewardTrackItemData* PrizeOfHisPlace(const Request& request, const EventData& event,
                                                      const EventPhase& phase,
                                                      const PlayerEventData::Phase& ridden, int points) {
  return game::PrizeOfPlace(event.rewardTrack,
                            PlaceIn(request, event, phase, {ridden.bestTimeMillis, points}));
}

struct Prize {
  game::LootboxReward reward;
  std::string look;  // of its box
};

// What a phase has earned him, now that its results are final.
Prize PrizeOf(Request& request, const EventData& event, const EventPhase& phase,
              const PlayerEventData::Phase& ridden, int points) {
  if (game::RulesOf(event).rewardsPerPosition) {
    const game::EventRewardTrackItemData* prize = PrizeOfHisPlace(request, event, phase, ridden, points);
    if (!prize) return {};
    return {RewardOf(request, *prize), prize->IsLootbox() ? prize->type : ""};
  }
  const std::string box = TiersOf(request, event, phase).GetRewardLootbox(ridden.bestTimeMillis);
  return box.empty() ? Prize() : Prize{Lootboxes::Roll(request, box), box};
}

Answer ClaimPhase(Request& request) {
  const std::string phaseId = request.Need("phaseId");
  const EventData& event = EventWithPhase(phaseId);
  PlayerEventData part = PartIn(request, event);
  game::EventPhaseClaimResponse answer;
  auto ridden = std::ranges::find(part.phases, phaseId, &PlayerEventData::Phase::id);
  // Waits for the last phase of the event to cool down, also when an earlier one is claimed. If
  // anything is missing, he just gets his state back.
  if (ridden != part.phases.end() && ridden->HasResult() && !ridden->claimed &&
      event.LastEventPhase()->CooldDownOver()) {
    const EventPhase& phase = *event.FindPhase(phaseId);
    // Must come before LeftoversOf, which returns nothing while a phase is unclaimed. The iterator
    // points into part, so this marks the copy that is synced below.
    ridden->claimed = true;
    part.vouchers += TiersOf(request, event, phase).GetRewardVouchers(ridden->bestTimeMillis);
    Prize prize = PrizeOf(request, event, phase, *ridden, part.rewardPoints);
    const Leftovers owed = LeftoversOf(request, event, part);
    // Both go into one box, and a raffle win decides its look over the phase's own prize.
    Add(prize.reward, owed.box);
    part.SyncPlayerEventData();
    answer.lootboxVisual = owed.raffleWon ? "LOOTBOX_RAFFLE" : prize.look;
    if (!HoldsNothing(prize.reward)) answer.lootboxReward = Give(request, std::move(prize.reward));
  }
  answer.state = part;
  return WithStates(request, std::move(answer));
}

Answer ClaimPrize(Request& request) {
  const EventData& event = EventOf(request.Need("eventId"));
  const int score = request.Number("rewardPoints");
  PlayerEventData part = PartIn(request, event);
  game::EventRewardTrackRewardData answer;
  const bool isTrack = !game::RulesOf(event).rewardsPerPosition;
  // A prize on the track is known by the score it takes, so that number serves as its id.
  const auto* item = game::FindBy(event.rewardTrack, &game::EventRewardTrackItemData::score, score);
  if (item && isTrack && !part.Empty() && part.rewardPoints >= score &&
      !game::Contains(part.claimed, score)) {
    part.LocalClaimReward(score);
    part.SyncPlayerEventData();
    answer.rewards = Give(request, RewardOf(request, *item));
  }
  answer.state = part;
  return WithStates(request, std::move(answer));
}

// The login service has accepted a code. It brings points, or else the first prize that codes can have.
Answer VerifyCode(Request& request) {
  const auto asked = request.Body<game::CodeVerifyMessage>();
  const EventData& event = EventOf(asked.eventId);
  PlayerEventData part = PartIn(request, event);
  game::CodeVerifyResponse answer;
  if (part.Empty() || !event.HasCampaign() || !event.parameters) return Json(answer);
  // The score is negative when no redeemable prize is left, and then no item is found.
  const int points = event.parameters->redeemRewardPoints,
            score = part.GetFirstNonClaimedReward(event.parameters->redeemableTrackRewards);
  const auto* item = game::FindBy(event.rewardTrack, &game::EventRewardTrackItemData::score, score);
  // Comes before CashIn, so that a code isn't used up when there is nothing to give for it. Points
  // need no item; without points there must be one, which the dereference below relies on.
  if (points <= 0 && !item) return Json(answer);
  if (!Promotions::CashIn(request, asked.codeToken, event.campaignKey)) return Json(answer);
  answer.accepted = true;
  if (points > 0) {
    part.LocalClaimCode(points);
  } else {
    part.LocalClaimReward(score);
    answer.rewards = Give(request, RewardOf(request, *item));
    // Asked after the claim above, so the prize just given no longer counts. Once none is left,
    // there is nothing more to redeem.
    part.codeRedemptionHidden = part.GetFirstNonClaimedReward(event.parameters->redeemableTrackRewards) < 0;
  }
  part.SyncPlayerEventData();
  return Json(answer);
}

}  // namespace

std::vector<Route> PrizeRoutes() {
  return {{"POST", "/api/event/claim/v2", ClaimPhase},
          {"POST", "/api/event/rewardTrack/claim", ClaimPrize},
          {"POST", "/api/event/verifycode", VerifyCode}};
}

// Looks at the same places and tiers as PrizeOf but rolls no box, so it can be asked without
// giving anything. Vouchers alone count as a prize too. The phase must belong to the event, since
// the result of FindPhase is used unchecked.
bool HasPrize(const Request& request, const EventData& event, const PlayerEventData& part,
              const PlayerEventData::Phase& ridden) {
  const EventPhase& phase = *event.FindPhase(ridden.id);
  if (game::RulesOf(event).rewardsPerPosition)
    return PrizeOfHisPlace(request, event, phase, ridden, part.rewardPoints) != nullptr;
  const game::EventRewardTiers tiers = TiersOf(request, event, phase);
  return !tiers.GetRewardLootbox(ridden.bestTimeMillis).empty() ||
         tiers.GetRewardVouchers(ridden.bestTimeMillis) > 0;
}

}  // namespace server
