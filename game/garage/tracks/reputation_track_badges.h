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
  engine::Ref<engine::Image> baseImage;  // in the reward's colour
  engine::Ref<engine::Image> highlight;  // when it can be collected
  virtual void SetContent(const RewardTrackItemBase& item, bool isHighlighted);
};

class ReputationTrackCashBadge : public ReputationTrackBadgeBase {
 public:
  FIELDS_OF(ReputationTrackCashBadge, ReputationTrackBadgeBase, currencyImage, amountLabel)
  engine::Ref<engine::Image> currencyImage;
  engine::Ref<engine::Text> amountLabel;
  void SetContent(const RewardTrackItemBase& item, bool isHighlighted) override;
};

class ReputationTrackLootboxBadge : public ReputationTrackBadgeBase {
 public:
  FIELDS_OF(ReputationTrackLootboxBadge, ReputationTrackBadgeBase, lootboxImage, lootboxTitle,
            lootboxTierTitle)
  engine::Ref<engine::Image> lootboxImage;
  engine::Ref<engine::Text> lootboxTitle, lootboxTierTitle;
  void SetContent(const RewardTrackItemBase& item, bool isHighlighted) override;
};

// A league is reached here.
class ReputationTrackNewRankBadge : public ReputationTrackBadgeBase {
 public:
  FIELDS_OF(ReputationTrackNewRankBadge, ReputationTrackBadgeBase, trophyImage, rankTitle)
  engine::Ref<engine::Image> trophyImage;
  engine::Ref<engine::Text> rankTitle;
  void SetContent(const RewardTrackItemBase& item, bool isHighlighted) override;
};

// Mentors, moves, clothes, modes.
class ReputationTrackUnlockBadge : public ReputationTrackBadgeBase {
 public:
  FIELDS_OF(ReputationTrackUnlockBadge, ReputationTrackBadgeBase, unlockImage, unlockRawImage, unlockTitle,
            unlockWebImage)
  engine::Ref<engine::Image> unlockImage;
  engine::Ref<engine::RawImage> unlockRawImage;  // of clothes
  engine::Ref<engine::Text> unlockTitle;
  engine::Ref<WebImage> unlockWebImage;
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
  engine::Ref<engine::Object> trailItem;  // with an ItemTile
  void SetContent(const RewardTrackItemBase& item, bool isHighlighted) override;
};

}  // namespace game
