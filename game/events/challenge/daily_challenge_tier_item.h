#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/goals/challenge_data.h"
#include "game/garage/bikes/bike_selection_item.h"
#include "game/garage/shop/ui_shop_special_item.h"
#include "game/widgets/pictures/track_widgets.h"

namespace game {

class DailyChallengeView;

// A tier to choose: its bike, its track, and what there is to win. Without the bike it can't be chosen.
class DailyChallengeTierItem : public engine::Component, public engine::ActionTarget {
 public:
  static constexpr float LOCKED_DIMMER_ALPHA = 0.3f;

  FIELDS(DailyChallengeTierItem, lockImage, bikeLockedText, selectedBackgroundEffect, selectedEffect,
         dimmerCanvasGroup, selectButton, tierText, tierHeader, tierBadge, bikeSelectionItem, getBikeButton,
         trackNameText, trackImageWidget, trackBorderHighlight, lootboxDescriptionText, lootboxImage,
         lootboxRewardGold, lootboxRewardMentorToken, lootboxRewardBikeRankToken)
  ACTIONS(OnClick_Select, OnClick_GetBike)
  engine::Ref<engine::Object> lockImage, bikeLockedText, selectedBackgroundEffect, selectedEffect;
  engine::Ref<engine::CanvasGroup> dimmerCanvasGroup;
  engine::Ref<engine::Button> selectButton;
  engine::Ref<engine::Text> tierText, tierHeader;
  engine::Ref<engine::Graphic> tierBadge;
  engine::Ref<BikeSelectionItem> bikeSelectionItem;
  engine::Ref<engine::Button> getBikeButton;
  engine::Ref<engine::Text> trackNameText;
  engine::Ref<TrackUIImageWidget> trackImageWidget;
  engine::Ref<engine::Graphic> trackBorderHighlight;
  engine::Ref<engine::Text> lootboxDescriptionText;
  engine::Ref<engine::Image> lootboxImage;  // nothing reads it
  engine::Ref<UIShopLootItem> lootboxRewardGold, lootboxRewardMentorToken, lootboxRewardBikeRankToken;

  void Initialize(const ChallengeTier& challengeTierData, DailyChallengeView& dailyChallengeView);
  void ToggleSelected(bool selected);
  const ChallengeTier& TierData() const { return challengeTierData_; }
  bool Available() const { return available_; }  // he has its bike

  void OnClick_Select();
  void OnClick_GetBike();

 private:
  void ShowRewards();

  engine::Ref<DailyChallengeView> dailyChallengeView_;
  ChallengeTier challengeTierData_;
  bool available_ = false;
};

}  // namespace game
