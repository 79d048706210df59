/*
 * Declares the card for one tier of a challenge. Initialize has to come first: it stores the tier
 * and the view that taps are reported to. Whether the bike is available is worked out there and
 * kept, so a change shows only after another Initialize.
 */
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

// Only declared, because daily_challenge_view.h itself includes this header.
class DailyChallengeView;

// A tier to choose: its bike, its track, and what there is to win. Without the bike it can't be chosen.
class DailyChallengeTierItem : public engine::Component, public engine::ActionTarget {
 public:
  // The card's alpha while its bike is missing; otherwise it is 1.
  static constexpr float LOCKED_DIMMER_ALPHA = 0.3f;

  FIELDS(DailyChallengeTierItem, lockImage, bikeLockedText, selectedBackgroundEffect, selectedEffect,
         dimmerCanvasGroup, selectButton, tierText, tierHeader, tierBadge, bikeSelectionItem, getBikeButton,
         trackNameText, trackImageWidget, trackBorderHighlight, lootboxDescriptionText, lootboxImage,
         lootboxRewardGold, lootboxRewardMentorToken, lootboxRewardBikeRankToken)
  ACTIONS(OnClick_Select, OnClick_GetBike)
  Ref<Object> lockImage, bikeLockedText, selectedBackgroundEffect, selectedEffect;
  Ref<CanvasGroup> dimmerCanvasGroup;
  Ref<Button> selectButton;
  Ref<Text> tierText, tierHeader;
  Ref<Graphic> tierBadge;
  Ref<BikeSelectionItem> bikeSelectionItem;
  // Shown only while the bike is missing.
  Ref<Button> getBikeButton;
  Ref<Text> trackNameText;
  Ref<TrackUIImageWidget> trackImageWidget;
  Ref<Graphic> trackBorderHighlight;
  Ref<Text> lootboxDescriptionText;
  Ref<Image> lootboxImage;  // nothing reads it
  // Each is hidden when the tier's fixed rewards hold none of its kind.
  Ref<UIShopLootItem> lootboxRewardGold, lootboxRewardMentorToken, lootboxRewardBikeRankToken;

  void Initialize(const ChallengeTier& challengeTierData, DailyChallengeView& dailyChallengeView);
  // Call it after Initialize, which enables selectButton without regard to the selection.
  void ToggleSelected(bool selected);
  // Refers to the card's own copy, which the next Initialize overwrites.
  const ChallengeTier& TierData() const { return challengeTierData_; }
  bool Available() const { return available_; }  // he has its bike

  void OnClick_Select();
  void OnClick_GetBike();

 private:
  void ShowRewards();

  Ref<DailyChallengeView> dailyChallengeView_;
  // A copy, so the card doesn't depend on the ChallengeData it was built from.
  ChallengeTier challengeTierData_;
  bool available_ = false;
};

}  // namespace game
