/*
 * Turns a race time into a reward tier and keeps the player's progress in an event. The rank,
 * voucher, points and lootbox getters go through GetTierIndex, where -1 means no tier. Claims
 * change just the object at hand; SyncPlayerEventData then carries the whole state into the
 * current player's list, if there is a player.
 */
#include "game/data/player_event_data.h"

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player_data.h"

namespace game {

bool EventRewardTiers::CanGetRewardPoints() const {
  return std::any_of(tiers.begin(), tiers.end(),
                     [](const EventRewardTier& tier) { return tier.rewardPoints > 0; });
}

// Picks the first tier whose time is not below the given one, so the tiers must stand in ascending
// time. With tiers at 60 and 90, 75 gives index 1, and so does 200, because slower times fall to
// the last tier. An empty list gives -1 even for a valid time.
int EventRewardTiers::GetTierIndex(int time) const {
  if (time <= 0) return -1;
  for (size_t i = 0; i < tiers.size(); ++i)
    if (tiers[i].time >= time) return static_cast<int>(i);
  return static_cast<int>(tiers.size()) - 1;
}

int EventRewardTiers::GetRank(int time) const {
  if (time < 1) return -1;
  // The empty check must come first, as GetTierIndex would answer -1 here and index outside the
  // list.
  return tiers.empty() ? 0 : tiers[GetTierIndex(time)].level;
}

int EventRewardTiers::GetRewardVouchers(int time) const {
  int index = GetTierIndex(time);
  return index < 0 ? 0 : tiers[index].vouchers;
}

int EventRewardTiers::GetRewardPoints(int time) const {
  int index = GetTierIndex(time);
  return index < 0 ? 0 : tiers[index].rewardPoints;
}

std::string EventRewardTiers::GetRewardLootbox(int time) const {
  int index = GetTierIndex(time);
  return index < 0 ? "" : tiers[index].lootboxVisual;
}

const PlayerEventData::Phase* PlayerEventData::FindPhase(std::string_view phaseId) const {
  return FindById(phases, phaseId);
}

// Takes the first offer in list order with a score strictly above the points held, which is the
// nearest one only if the offers ascend.
const PlayerEventData::PurchasableRewardPoints* PlayerEventData::FirstReputationTrackInstantPurchaseTarget()
    const {
  for (const PurchasableRewardPoints& offer : purchasableRewardPoints)
    if (offer.score > rewardPoints) return &offer;
  return nullptr;
}

void PlayerEventData::LocalClaimReward(int score) { AddOnce(claimed, score); }

int PlayerEventData::GetFirstNonClaimedReward(const std::vector<int>& claimableRewards) const {
  for (int score : claimableRewards)
    if (!Contains(claimed, score)) return score;
  return -1;
}

int PlayerEventData::GetClaimedRewardCount(const std::vector<int>& claimableRewards) const {
  return static_cast<int>(std::count_if(claimableRewards.begin(), claimableRewards.end(),
                                        [this](int score) { return Contains(claimed, score); }));
}

void PlayerEventData::SyncPlayerEventData() const {
  if (PlayerData* player = DataContext::Current().player) SyncInto(player->eventStates);
}

// Replaces the entry with the same id as a whole, or appends one, so syncing again adds no second
// entry.
void PlayerEventData::SyncInto(std::vector<PlayerEventData>& states) const {
  PlayerEventData copy = *this;  // may itself stand in the list
  if (PlayerEventData* held = FindById(states, copy.id))
    *held = std::move(copy);
  else
    states.push_back(std::move(copy));
}

}  // namespace game
