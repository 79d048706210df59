#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

struct EventData;

// What a race time earns in an event phase, fastest first.
struct EventRewardTier {
  FIELDS(EventRewardTier, level, vouchers, rewardPoints, time, lootboxVisual)
  int level = 0, vouchers = 0, rewardPoints = 0;
  int time = 0;  // ms
  std::string lootboxVisual;
};

struct EventRewardTiers {
  FIELDS(EventRewardTiers, phaseId, tiers)
  std::string phaseId;
  std::vector<EventRewardTier> tiers;

  bool CanGetVouchers() const;
  bool CanGetRewardPoints() const;
  int GetTierIndex(int time) const;  // -1 without a time
  int GetRank(int time) const;
  int GetRewardVouchers(int time) const;
  int GetRewardPoints(int time) const;
  std::string GetRewardLootbox(int time) const;
  // The tier to ride for next; without a time, the slowest.
  int GetNextRankIndex(int time) const;
  int GetNextRank(int time) const;
  int GetNextTime(int time) const;
  int GetNextRewardPoints(int time) const;
  std::string ToString() const;
};

// A player's own state in a timed or player-made event.
struct PlayerEventData {
  struct Phase {
    FIELDS(Phase, id, bestTimeMillis, claimed, percentile, rewardTiers)
    std::string id;
    int bestTimeMillis = 0;  // 0 or less: no time yet
    bool claimed = false;
    int percentile = 0;
    std::optional<EventRewardTiers> rewardTiers;

    bool HasResult() const { return bestTimeMillis > 0; }
    int GetRank() const { return percentile; }
    const EventData* FindEventData() const;  // among those that are on
    // By the phase's own tiers, or else its event's. A time above 0 stands in for the best one.
    int GetRewardVouchers(int overrideTime = 0) const;
    int GetRewardPoints(int overrideTime = 0) const;
    std::string GetRewardLootbox(const EventData* eventData, int overrideTime = 0) const;
    int GetNextTimeMillis() const;
    int GetNextRank() const;
    int GetNextRewardPoints() const;
  };
  struct PurchasableRewardPoints {
    FIELDS(PurchasableRewardPoints, currency, price, score)
    std::string currency;
    int price = 0, score = 0;
  };

  FIELDS(PlayerEventData, id, rewardPoints, vouchers, ticketCount, ticketFragments, claimed, phases,
         codeRedemptionHidden, newBestTime, perkId, fragmentsGainedNormal, fragmentsGainedPerk,
         purchasableRewardPoints, unlimitedTicketsForPro, selectedRegion, type)
  std::string id;
  int rewardPoints = 0, vouchers = 0, ticketCount = 0, ticketFragments = 0;
  std::vector<int> claimed;   // scores of the event's reward track
  std::vector<Phase> phases;  // entered ones, oldest first
  bool codeRedemptionHidden = false, newBestTime = false;
  std::string perkId;
  int fragmentsGainedNormal = 0, fragmentsGainedPerk = 0;
  std::vector<PurchasableRewardPoints> purchasableRewardPoints;
  bool unlimitedTicketsForPro = false;
  int selectedRegion = -1;
  std::string type;  // "CustomEvent" for a player-made one

  static PlayerEventData CreateEmptyEvent() { return {}; }
  bool Empty() const { return id.empty(); }
  bool IsRegisteredToEvent(const EventData* eventData) const;
  bool HasTickets() const;  // or needs none
  bool InfiniteTickets() const { return unlimitedTicketsForPro; }
  bool IsCustomEvent() const { return type == "CustomEvent"; }
  const Phase* FindPhase(std::string_view phaseId) const;
  const Phase* LatestRegisteredPhase() const { return phases.empty() ? nullptr : &phases.back(); }
  bool HasUnclaimedPhase() const;  // that he has ridden in
  bool LastPhaseClaimed() const { return !phases.empty() && phases.back().claimed; }
  const PurchasableRewardPoints* FirstReputationTrackInstantPurchaseTarget() const;
  void LocalClaimReward(int score);
  void LocalClaimCode(int rewardAmount) { rewardPoints += rewardAmount; }
  int GetFirstNonClaimedReward(const std::vector<int>& claimableRewards) const;  // -1: all claimed
  int GetClaimedRewardCount(const std::vector<int>& claimableRewards) const;
  // Puts this state into the current player's list, in place of the old one of the same event.
  void SyncPlayerEventData() const;
  // The same for any list.
  void SyncInto(std::vector<PlayerEventData>& states) const;
  std::string ToString() const;
};

}  // namespace game

extern template const engine::Type& engine::TypeOf<game::PlayerEventData>();
