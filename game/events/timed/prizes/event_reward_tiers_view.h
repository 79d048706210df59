#pragma once

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"

namespace game {

// A time to beat, and what it earns; or the player's own time among them.
class EventRewardTierItem : public engine::Component {
 public:
  FIELDS(EventRewardTierItem, timeText, rankingText, vouchersAmountText, rewardPointsText, vouchersObject,
         lootboxObject, rewardPointsObject, separator, vouchersIcon, lootboxIcon, rewardPointsIcon,
         highlightImage, rewardsLayout, rewardsSpacing_TwoItems, rewardsSpacing_ThreeItems)
  Ref<Text> timeText, rankingText, vouchersAmountText, rewardPointsText;
  Ref<Object> vouchersObject, lootboxObject, rewardPointsObject, separator;
  Ref<Image> vouchersIcon, lootboxIcon, rewardPointsIcon;
  Ref<Object> highlightImage;
  Ref<HorizontalLayout> rewardsLayout;
  int rewardsSpacing_TwoItems = 50, rewardsSpacing_ThreeItems = 15;

  void SetContent(const EventData& event, const EventRewardTier& tier, bool highlighted);
  void SetContent_PlayerTime(const EventData& event, const EventRewardTier& tier, int playerTimeMillis);

 private:
  void SetHighlight(bool highlighted);
  void SetRewards(const EventData& event, const EventRewardTier& tier);
};

// The times that a phase pays for, the fastest first, with the player's own where it belongs.
class EventRewardTiersView : public engine::Component {
 public:
  FIELDS(EventRewardTiersView, rowPrototype, playerRowPrototype, contentScrollRect)
  Ref<Object> rowPrototype, playerRowPrototype;
  Ref<ScrollRect> contentScrollRect;

  void Initialize(const EventData& eventData, int playerTimeMillis);  // 0 or less: he has none
  void SetActive(bool active);
  void CenterToPlayer();

 private:
  void Build(const EventData& eventData, int playerTimeMillis);
  engine::Routine task_Fetch(EventData eventData, int playerTimeMillis);
  engine::Routine task_CenterToPlayer();

  Ref<EventRewardTierItem> playerRow_;
  engine::Routine running_;
};

}  // namespace game
