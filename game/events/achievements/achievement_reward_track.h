/*
 * Declares the tab that shows the achievement reward track, the scroller it refers to, and the
 * item for a single reward. An item is handed its reward together with the track, the current
 * score and the source of the item, so it can be filled without asking the tab.
 */
#pragma once

#include "game/events/achievements/achievement_tabs.h"
#include "game/garage/tracks/reward_track_scroller_base.h"
#include "game/garage/tracks/reward_track_ui_item_base.h"

namespace game {

class AchievementRewardTrackScroller : public RewardTrackScrollerBase {
 public:
  FIELDS_OF(AchievementRewardTrackScroller, RewardTrackScrollerBase)
};

// The rewards that achievement points open.
class AchievementTabViewRewardTrack : public AchievementTabViewBase {
 public:
  FIELDS_OF(AchievementTabViewRewardTrack, AchievementTabViewBase, rewardTrackScroller)
  Ref<AchievementRewardTrackScroller> rewardTrackScroller;
  void OnFocusGained() override;
};

class AchievementRewardTrackUIItem : public RewardTrackUIItemBase {
 public:
  FIELDS_OF(AchievementRewardTrackUIItem, RewardTrackUIItemBase)
  void SetContent(const RewardTrackItemBase* item, const Track& track, int currentScore,
                  ItemSource itemSource) override;
  // Receives the button itself, not the reward that is to be collected.
  void OnCollect(ReputationTrackCollectButton* collectButton) override;

 private:
  void ClaimReward(const RewardTrackItemBase& item);
};

}  // namespace game
