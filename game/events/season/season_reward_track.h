/*
 * Declares the rewards tab of the season with its scroller, rows and collect buttons. The tab
 * hands the levels to the scroller, and a row shows one level as two RewardConfig halves of the
 * same build. A press comes back to the row, which tells the halves apart by the button's
 * IsPaidTrack.
 */
#pragma once

#include <vector>

#include "game/events/season/season_tabs.h"
#include "game/garage/tracks/reward_track_scroller_base.h"
#include "game/garage/tracks/reward_track_ui_item_base.h"

namespace game {

class SeasonRewardTrackScroller : public RewardTrackScrollerBase {
 public:
  FIELDS_OF(SeasonRewardTrackScroller, RewardTrackScrollerBase)
};

// The levels of the season, and what each brings.
class SeasonTabViewRewardTrack : public SeasonTabViewBase {
 public:
  FIELDS_OF(SeasonTabViewRewardTrack, SeasonTabViewBase, rewardTrackScroller)
  Ref<SeasonRewardTrackScroller> rewardTrackScroller;
  void OnFocusGained() override;
};

// IsPaidTrack is written each time a half is filled with a reward, and read on a press to choose
// between the level's item and its subItem.
class SeasonRewardTrackCollectButton : public ReputationTrackCollectButton {
 public:
  FIELDS_OF(SeasonRewardTrackCollectButton, ReputationTrackCollectButton)
  bool IsPaidTrack = false;
};

// A level: its free reward on one side, the premium one on the other.
class SeasonRewardTrackUIItem : public RewardTrackUIItemBase {
 public:
  using State = ReputationTrackCollectButton::State;
  struct RewardConfig {
    FIELDS(RewardConfig, half, cashBadge, lootboxBadge, unlockBadge, trailBadge, collectButton,
           dimCanvasGroups)
    Ref<Object> half;  // all of this side
    Ref<ReputationTrackCashBadge> cashBadge;
    Ref<ReputationTrackLootboxBadge> lootboxBadge;
    Ref<ReputationTrackUnlockBadge> unlockBadge;
    Ref<ReputationTrackTrailEffectBadge> trailBadge;
    Ref<SeasonRewardTrackCollectButton> collectButton;
    std::vector<Ref<CanvasGroup>> dimCanvasGroups;  // paler once it is collected

    void SetContent(const RewardTrackItemBase* item, RewardTrackUIItemBase& owner, bool isPaidTrack,
                    bool isHighlighted, bool isDimmed, State collectButtonState);

   private:
    // Null when no badge suits the reward's goal.
    ReputationTrackBadgeBase* BadgeOf(const RewardTrackItemBase& item) const;
  };
  FIELDS_OF(SeasonRewardTrackUIItem, RewardTrackUIItemBase, freeReward, paidReward)
  RewardConfig freeReward, paidReward;

  void SetContent(const RewardTrackItemBase* item, const Track& track, int currentScore,
                  ItemSource itemSource) override;
  void OnCollect(ReputationTrackCollectButton* collectButton) override;

 private:
  // Takes the level's item for the paid half too, and finds the paid reward through it. Does
  // nothing without that reward, without season data, or while the half can't be collected.
  void ClaimReward(const RewardTrackItemBase& item, bool isPaid);
};

}  // namespace game
