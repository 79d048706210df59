#pragma once

#include <string>
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"

namespace game {

// What a place of a leaderboard wins at the end, on its row: ui/leaderboard-reward.
class TeamLeaderboardRewardWidget : public engine::Component {
 public:
  static constexpr std::string_view QUADRUPLE_CHEST_REWARD = "quadruple_chest";
  enum class RewardObjectType { Currency, Badge, LootBox };
  struct RewardObject {
    FIELDS(RewardObject, goldCanvasGroup, lootBoxLayoutElement, type, image)
    Ref<CanvasGroup> goldCanvasGroup;         // its visibility
    Ref<LayoutElement> lootBoxLayoutElement;  // leaves the row while it isn't seen
    RewardObjectType type = RewardObjectType::Currency;
    Ref<Image> image;
    // Shows the picture of that id; one that isn't known leaves the picture as it is.
    void Initialize(bool activate, const std::string& sprite = {}) const;
  };

  FIELDS(TeamLeaderboardRewardWidget, rewardWidgetCanvasGroup, goldRewardLabel, goldRewardIcon,
         lootboxMultiplierLabel, lootboxImage, badgeImage, rewardObjects)
  Ref<CanvasGroup> rewardWidgetCanvasGroup;
  Ref<Text> goldRewardLabel, lootboxMultiplierLabel;
  Ref<Image> goldRewardIcon, lootboxImage, badgeImage;
  std::vector<RewardObject> rewardObjects;  // currency, badge, box

  void Hide();
  void InitializeTeams(int position);  // 1 is the best
  // Of events; 0 is the best.
  void InitializeEvent(int index, const EventData& eventData);
  void InitializeCustomEvent(int index, const CustomEventData& eventData);

  static std::string BoxMultiplier(const std::string& rewardId);

 private:
  const RewardObject& Slot(RewardObjectType type) const {
    return rewardObjects.at(static_cast<size_t>(type));
  }
  void ShowTrackItem(int index, const std::vector<EventRewardTrackItemData>& rewardTrack);
};
ENUM_NAMES(TeamLeaderboardRewardWidget::RewardObjectType, Currency, Badge, LootBox)

}  // namespace game
