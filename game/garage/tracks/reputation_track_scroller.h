#pragma once

#include "game/garage/tracks/reward_track_scroller_base.h"
#include "game/garage/tracks/reward_track_ui_item_base.h"

namespace game {

// The track of the player's reputation. Its background takes the colour of the league that is in sight.
class ReputationTrackScroller : public RewardTrackScrollerBase {
 public:
  static constexpr float COLOR_LERP_TIME = 1.2f;  // a second
  FIELDS_OF(ReputationTrackScroller, RewardTrackScrollerBase, bgImage)
  Ref<Image> bgImage;

  void Focus(int currentScore) override;
  void OnDeactivated() override;

 protected:
  void UpdateBackgroundColor() override;

 private:
  engine::Color bgTargetColor{0.5f, 0.5f, 0.5f, 1}, previousColor;
  float colorLerp = 0;
};

// One of its rows.
class ReputationTrackUiItem : public RewardTrackUIItemBase {
 public:
  FIELDS_OF(ReputationTrackUiItem, RewardTrackUIItemBase)
  void OnCollect(ReputationTrackCollectButton* collectButton) override;
  void RefreshItem() override;

 private:
  void ClaimReward(const RewardTrackItemBase& item);
  void ClaimSubItemAfterReferesh();

  const RewardTrackItemBase* ClaimableSubItem = nullptr;  // once the box that it hangs under has closed
};

}  // namespace game
