#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/rewards/reward_track.h"
#include "game/garage/lootboxes/unlock_layouts.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// Base of the badges that show a reward in a track's row.
class ReputationTrackBadgeBase : public engine::Component {
 public:
  FIELDS(ReputationTrackBadgeBase, baseImage, highlight)
  Ref<Image> baseImage;  // in the reward's colour
  Ref<Image> highlight;  // when it can be collected
  virtual void SetContent(const RewardTrackItemBase& item, bool isHighlighted);
};

class ReputationTrackCashBadge : public ReputationTrackBadgeBase {
 public:
  FIELDS_OF(ReputationTrackCashBadge, ReputationTrackBadgeBase, currencyImage, amountLabel)
  Ref<Image> currencyImage;
  Ref<Text> amountLabel;
  void SetContent(const RewardTrackItemBase& item, bool isHighlighted) override;
};

class ReputationTrackLootboxBadge : public ReputationTrackBadgeBase {
 public:
  FIELDS_OF(ReputationTrackLootboxBadge, ReputationTrackBadgeBase, lootboxImage, lootboxTitle,
            lootboxTierTitle)
  Ref<Image> lootboxImage;
  Ref<Text> lootboxTitle, lootboxTierTitle;
  void SetContent(const RewardTrackItemBase& item, bool isHighlighted) override;
};

// A league is reached here.
class ReputationTrackNewRankBadge : public ReputationTrackBadgeBase {
 public:
  FIELDS_OF(ReputationTrackNewRankBadge, ReputationTrackBadgeBase, trophyImage, rankTitle)
  Ref<Image> trophyImage;
  Ref<Text> rankTitle;
  void SetContent(const RewardTrackItemBase& item, bool isHighlighted) override;
};

// Mentors, moves, clothes, modes.
class ReputationTrackUnlockBadge : public ReputationTrackBadgeBase {
 public:
  FIELDS_OF(ReputationTrackUnlockBadge, ReputationTrackBadgeBase, unlockImage, unlockRawImage, unlockTitle,
            unlockWebImage)
  Ref<Image> unlockImage;
  Ref<RawImage> unlockRawImage;  // of clothes
  Ref<Text> unlockTitle;
  Ref<WebImage> unlockWebImage;
  void SetContent(const RewardTrackItemBase& item, bool isHighlighted) override;
  void OnFrame() override;

 private:
  void StreamingFinished();
  std::string clothingId;  // while its picture is still to come
};

// What waits at the very top.
class ReputationTrackUltimateBadge : public ReputationTrackUnlockBadge {
 public:
  FIELDS_OF(ReputationTrackUltimateBadge, ReputationTrackUnlockBadge)
};

class ReputationTrackTrailEffectBadge : public ReputationTrackBadgeBase {
 public:
  FIELDS_OF(ReputationTrackTrailEffectBadge, ReputationTrackBadgeBase, trailItem)
  Ref<Object> trailItem;  // with an ItemTile
  void SetContent(const RewardTrackItemBase& item, bool isHighlighted) override;
};

}  // namespace game
