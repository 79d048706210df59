#pragma once

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/events/season/season_mission_item.h"

namespace game {

struct AchievementItemData;
class AchievementsTabViewItems;

class AchievementRewardItem : public SeasonMissionRewardItem {
 public:
  FIELDS_OF(AchievementRewardItem, SeasonMissionRewardItem)
};

// An achievement in the list: the level that the player is at, and the button that collects it.
class AchievementItem : public engine::Component, public engine::ActionTarget {
 public:
  using ProgressBar = SeasonMissionItem::ProgressBar;
  FIELDS(AchievementItem, backgroundImage, descriptionBg, rewardsBg, itemIcon, collectLayout, claimedLayout,
         itemHeader, itemDescription, progressBar, rewardsArea, missionPointsIcon, rewardItemPrototype)
  ACTIONS(OnClick_Collect)
  Ref<Image> itemIcon;
  Ref<Image> backgroundImage, descriptionBg, rewardsBg;  // nothing reads them
  Ref<Object> collectLayout, claimedLayout;
  Ref<Text> itemHeader, itemDescription;
  ProgressBar progressBar;
  Ref<Object> rewardsArea;
  std::string missionPointsIcon;  // the sprite of an achievement point
  Ref<AchievementRewardItem> rewardItemPrototype;

  void SetContent(const AchievementItemData& achievement, AchievementsTabViewItems& view);
  void OnClick_Collect();

 private:
  void SetRewards(int points);
  void FinishCollecting();

  const AchievementItemData* achievementItemData = nullptr;  // of the tables
  Ref<AchievementsTabViewItems> itemsView;
};

}  // namespace game
