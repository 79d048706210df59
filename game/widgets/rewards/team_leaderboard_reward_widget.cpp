/*
 * Shows on a leaderboard row what its place wins. The public initializers begin with Hide, so a
 * row used again loses its earlier prizes, and a place without a prize stays hidden. For teams the
 * season-end tier decides, and gold, box and badge can appear together. Events and custom events
 * share one path, which shows a single item of the reward track, either currency or a box.
 */
#include "game/widgets/rewards/team_leaderboard_reward_widget.h"

#include <algorithm>

#include "game/backend/data_asset_service.h"
#include "game/data/data_constants.h"
#include "game/data/goals/event_rules.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/text.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TeamLeaderboardRewardWidget);

// Visibility and place in the layout are set first, also for a slot that is being hidden; only a
// shown slot with an id goes on to look for a picture. A badge gets none here, since
// InitializeTeams sets it.
void TeamLeaderboardRewardWidget::RewardObject::Initialize(bool activate, const std::string& sprite) const {
  if (goldCanvasGroup) goldCanvasGroup->SetVisible(activate);
  if (lootBoxLayoutElement) lootBoxLayoutElement->ignoreLayout = !activate;
  if (!activate || !image || sprite.empty()) return;
  std::string picture;
  if (type == RewardObjectType::Currency) picture = UIBank::FindSprite(sprite);
  if (type == RewardObjectType::LootBox)
    if (const LootboxVisualDefinition* box = DataManager::LootboxVisualDefinitionDatabase().Find(sprite))
      picture = box->sprite;
  if (!picture.empty()) image->overrideSprite = picture;
}

std::string TeamLeaderboardRewardWidget::BoxMultiplier(const std::string& rewardId) {
  return rewardId == QUADRUPLE_CHEST_REWARD ? "+ 4x" : "+ 2x";
}

void TeamLeaderboardRewardWidget::Hide() {
  rewardWidgetCanvasGroup->SetVisible(false);
  for (const RewardObject& reward : rewardObjects) reward.Initialize(false);
}

void TeamLeaderboardRewardWidget::InitializeTeams(int position) {
  Hide();
  const SeasonEnd& prizes = DataAssetService::TeamsData().seasonEnd;
  // This has to come before the tier is fetched, because the pointer to it is dereferenced at
  // once.
  if (!prizes.CheckIfInTopWinningPosition(position)) return;
  const SeasonEndTier& tier = *prizes.GetTierDataByPosition(position);
  rewardWidgetCanvasGroup->SetVisible(true);
  if (int gold = tier.HardCurrencyRewardCount(); gold > 0) {
    goldRewardLabel->text = "+ " + std::to_string(gold);
    Slot(RewardObjectType::Currency).Initialize(true);
  }
  if (tier.HasLootboxRewards()) {
    // Only the first box of a tier is shown, however many it has.
    const RewardLootbox& box = tier.LootboxRewards().front();
    lootboxMultiplierLabel->text = BoxMultiplier(box.reward);
    Slot(RewardObjectType::LootBox).Initialize(true, box.visualization);
  }
  if (!tier.badgeId.empty()) {
    Slot(RewardObjectType::Badge).Initialize(true);
    badgeImage->overrideSprite = UIBank::FindSprite(tier.badgeId + BADGE_ICON_POSTFIX_SMALL);
  }
}

void TeamLeaderboardRewardWidget::InitializeEvent(int index, const EventData& eventData) {
  Hide();
  ShowTrackItem(index, eventData.rewardTrack);
}

void TeamLeaderboardRewardWidget::InitializeCustomEvent(int index, const CustomEventData& eventData) {
  Hide();
  ShowTrackItem(index, eventData.rewardTrack);
}

void TeamLeaderboardRewardWidget::ShowTrackItem(int index,
                                                const std::vector<EventRewardTrackItemData>& rewardTrack) {
  const EventRewardTrackItemData* item = PrizeOfPlace(rewardTrack, index);
  if (!item) return;
  rewardWidgetCanvasGroup->SetVisible(true);
  if (item->IsCurrency()) {
    // A parameter that isn't a whole number shows as "0".
    goldRewardLabel->text = std::to_string(WholeNumber(item->parameter).value_or(0));
    Slot(RewardObjectType::Currency).Initialize(true, item->type);
  } else if (item->Goal() == RewardTrackItemBase::GoalType::Lootbox) {
    // Hide changes only what is visible, not the texts, so a multiplier left by InitializeTeams
    // would show up again here.
    lootboxMultiplierLabel->text.clear();
    Slot(RewardObjectType::LootBox).Initialize(true, item->type);
  }
}

}  // namespace game
