/*
 * Works out what a race time earns in an event phase, which time to aim for next, and which
 * rewards a player has claimed in an event. A question about rewards goes from a Phase to a set of
 * tiers, its own or those of the event containing it, and there GetTierIndex turns the time into
 * the position that the getters read. Events come from DataContext::Current(), so such answers
 * depend on what it holds at that moment. SyncInto puts a finished state into a player's list.
 */
#include "game/data/player/player_event_data.h"

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/text.h"

namespace game {

namespace {

using Phase = PlayerEventData::Phase;

// The phase's own tiers win even when their list is empty. `none` is static so that the returned
// reference stays valid when neither the phase nor an event has tiers.
const EventRewardTiers& TiersOf(const Phase& phase) {
  static const EventRewardTiers none;
  if (phase.rewardTiers) return *phase.rewardTiers;
  const EventData* event = phase.FindEventData();
  return event && event->rewardTiers ? *event->rewardTiers : none;
}

int TimeOf(const Phase& phase, int overrideTime) {
  return overrideTime > 0 ? overrideTime : phase.bestTimeMillis;
}

// Both special cases must be settled before indexing: GetNextRankIndex gives 0 for an empty list
// too, and without a time it would point at the fastest tier instead of the slowest.
EventRewardTier NextTier(const EventRewardTiers& rewards, int time) {
  if (rewards.tiers.empty()) return {};
  return time <= 0 ? rewards.tiers.back() : rewards.tiers[rewards.GetNextRankIndex(time)];
}

}  // namespace

bool EventRewardTiers::CanGetVouchers() const {
  return std::ranges::any_of(tiers, [](const EventRewardTier& tier) { return tier.vouchers > 0; });
}

bool EventRewardTiers::CanGetRewardPoints() const {
  return std::any_of(tiers.begin(), tiers.end(),
                     [](const EventRewardTier& tier) { return tier.rewardPoints > 0; });
}

// Relies on the tiers standing fastest first, as the first limit not below the time wins. With
// limits of 60000, 65000 and 70000 ms, 63000 gives 1, and 72000, slower than all, still gives 2.
// An empty list gives -1 even for a valid time, so callers check before indexing.
int EventRewardTiers::GetTierIndex(int time) const {
  if (time <= 0) return -1;
  for (size_t i = 0; i < tiers.size(); ++i)
    if (tiers[i].time >= time) return static_cast<int>(i);
  return static_cast<int>(tiers.size()) - 1;
}

int EventRewardTiers::GetRank(int time) const {
  if (time < 1) return -1;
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

int EventRewardTiers::GetNextRankIndex(int time) const { return std::max(GetTierIndex(time) - 1, 0); }
int EventRewardTiers::GetNextRank(int time) const { return NextTier(*this, time).level; }
int EventRewardTiers::GetNextRewardPoints(int time) const { return NextTier(*this, time).rewardPoints; }

int EventRewardTiers::GetNextTime(int time) const {
  int limit = NextTier(*this, time).time;
  // In the fastest tier the player's own time is the one to beat: with a limit of 60000, 58000
  // stays 58000, while 63000 from the second tier gives 60000.
  return time <= 0 ? limit : std::min(time, limit);
}

std::string EventRewardTiers::ToString() const {
  std::string text = "Phase " + OrNull(phaseId);
  for (const EventRewardTier& tier : tiers)
    text += "\n  Level " + std::to_string(tier.level) + ": " + std::to_string(tier.vouchers) + " vouchers, " +
            std::to_string(tier.rewardPoints) + " points, within " + std::to_string(tier.time) + " ms, box " +
            OrNull(tier.lootboxVisual);
  return text;
}

// The result points into the context's list, so it must not be kept beyond a change of that list.
const EventData* Phase::FindEventData() const {
  if (const std::vector<EventData>* events = DataContext::Current().events)
    for (const EventData& event : *events)
      if (event.ContainsPhase(id)) return &event;
  return nullptr;
}

int Phase::GetRewardVouchers(int overrideTime) const {
  return TiersOf(*this).GetRewardVouchers(TimeOf(*this, overrideTime));
}

int Phase::GetRewardPoints(int overrideTime) const {
  return TiersOf(*this).GetRewardPoints(TimeOf(*this, overrideTime));
}

// Unlike the other rewards, this falls back on the event's tiers also when the phase has tiers but
// they name no lootbox for the time, and it uses the event passed in instead of looking one up.
std::string Phase::GetRewardLootbox(const EventData* eventData, int overrideTime) const {
  int time = TimeOf(*this, overrideTime);
  std::string own = rewardTiers ? rewardTiers->GetRewardLootbox(time) : "";
  return own.empty() && eventData && eventData->rewardTiers ? eventData->rewardTiers->GetRewardLootbox(time)
                                                            : own;
}

int Phase::GetNextTimeMillis() const { return TiersOf(*this).GetNextTime(bestTimeMillis); }
int Phase::GetNextRank() const { return TiersOf(*this).GetNextRank(bestTimeMillis); }
int Phase::GetNextRewardPoints() const { return TiersOf(*this).GetNextRewardPoints(bestTimeMillis); }

bool PlayerEventData::IsRegisteredToEvent(const EventData* eventData) const {
  return eventData && !Empty() && eventData->id == id;
}

bool PlayerEventData::HasTickets() const {
  // A player-made event is judged by its count alone, before the lookup, which would otherwise
  // decide the answer by whether the context knows the id.
  if (IsCustomEvent()) return ticketCount > 0;
  const EventData* event = DataContext::Current().FindEvent(id);
  if (!event) return false;
  return RulesOf(*event).freeEntry || ticketCount > 0 || unlimitedTicketsForPro;
}

const PlayerEventData::Phase* PlayerEventData::FindPhase(std::string_view phaseId) const {
  return FindById(phases, phaseId);
}

bool PlayerEventData::HasUnclaimedPhase() const {
  return std::any_of(phases.begin(), phases.end(),
                     [](const Phase& phase) { return phase.HasResult() && !phase.claimed; });
}

// Takes the first match in list order. With 100 points and offers at 50, 100 and 200, the one at
// 200 is returned, since an offer must lie above the points already held.
const PlayerEventData::PurchasableRewardPoints* PlayerEventData::FirstReputationTrackInstantPurchaseTarget()
    const {
  for (const PurchasableRewardPoints& offer : purchasableRewardPoints)
    if (offer.score > rewardPoints) return &offer;
  return nullptr;
}

void PlayerEventData::LocalClaimReward(int score) { AddOnce(claimed, score); }

// The order of the argument decides which reward counts as first, not the order of claiming.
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

// An event without an entry is appended, which may move the list's elements and invalidate
// pointers into it.
void PlayerEventData::SyncInto(std::vector<PlayerEventData>& states) const {
  PlayerEventData copy = *this;  // may itself stand in the list
  if (PlayerEventData* held = FindById(states, copy.id))
    *held = std::move(copy);
  else
    states.push_back(std::move(copy));
}

std::string PlayerEventData::ToString() const {
  std::string text = "id: " + (Empty() ? "(null)" : id) + "\nrewardPoints: " + std::to_string(rewardPoints) +
                     "\nvouhcesr: " + std::to_string(vouchers) +
                     "\nticketCount: " + std::to_string(ticketCount) +
                     "\nticketFragments: " + std::to_string(ticketFragments) + "\nclaimed: ";
  for (int score : claimed) text += std::to_string(score) + " ";
  return text + "\nPhases count: " + (phases.empty() ? "N/A" : std::to_string(phases.size()));
}

}  // namespace game

// The header declares this instantiation extern, so the definition here is the one that other
// sources link against.
template const engine::Type& engine::TypeOf<game::PlayerEventData>();
