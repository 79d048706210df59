#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

// One reward of a track of points: reputation, events, season, loyalty, achievements.
struct RewardTrackItemBase {
  FIELDS(RewardTrackItemBase, score, type, parameter, lootboxTier, subItem, index, isSubItem)
  int score = 0;  // points needed; also its key in lists of claimed rewards
  std::string type;
  std::string parameter;  // amount, clothing id, league; or several separated by ";"
  int lootboxTier = 0;
  std::shared_ptr<RewardTrackItemBase> subItem;  // a second reward at the same score
  int index = -1;
  bool isSubItem = false;

  enum class GoalType {
    Undefined,
    SoftCurrency,
    HardCurrency,
    TokenStoreCurrency,
    Rank,
    Lootbox,
    UnlockMentors,
    UnlockTrick,
    UnlockScrub,
    UnlockClothing,
    UnlockClothingCustomVisuals,
    UnlockDaily,
    LootboxCustom,
    UnlockVictoryAnimation,
    UnlockTrailEffect
  };
  GoalType Goal() const;
  bool IsCurrency() const;
  bool ClaimNeedsServerResponse() const { return !IsCurrency(); }
  bool Collectable() const { return subItem || type != "RANK"; }  // a bare league step is only a marker
  bool HasSubItem() const { return subItem != nullptr; }
  std::optional<std::string> GetCustomParam(int i) const;
  bool HasCustomParam(int i) const;

  // Hangs each item under the one before it when their scores are equal.
  static void Fold(std::vector<RewardTrackItemBase>& items);
  static const RewardTrackItemBase* FindItem(const std::vector<RewardTrackItemBase>& items, int score);
};

struct CustomRewardTrackData {
  FIELDS(CustomRewardTrackData, id, imageUrl, imageHeight, rewardTrack)
  std::string id, imageUrl;
  int imageHeight = 0;
  std::vector<RewardTrackItemBase> rewardTrack;
};

struct CustomRewardTracksData {
  FIELDS(CustomRewardTracksData, customTracks)
  std::vector<CustomRewardTrackData> customTracks;
};

// One reward a day, in order.
struct LoyaltyTrackState {
  FIELDS(LoyaltyTrackState, trackIndex, trackId, canClaim, claimed, unclaimed)
  int trackIndex = 0;  // the one that can be claimed now
  std::string trackId;
  bool canClaim = false;
  std::vector<int> claimed, unclaimed;

  bool CanCollect(int index) const;
  bool IsClaimed(int index) const;
  void LocalClaimReward(int rewardIndex);
};

}  // namespace game
