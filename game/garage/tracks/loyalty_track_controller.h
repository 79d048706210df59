#pragma once

#include <optional>

#include "game/data/rewards/lootbox.h"
#include "game/data/rewards/reward_track.h"

namespace game {

// The calendar of daily presents. The main menu offers it when it is entered and something waits.
class LoyaltyTrackController {
 public:
  static bool RewardClaimable();
  static void ShowLoyaltyTrackPopup();
  static void ClaimReward(int index, const RewardTrackItemBase& item);

 private:
  static void ClaimReward_Impl(int index, const RewardTrackItemBase& item);
  static void HandleUACAnalytics(int day);
  static void OnRewardClaimed(const RewardTrackItemBase& item, std::optional<LootboxReward> rewards);
};

}  // namespace game
