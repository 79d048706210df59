/*
 * Fills one row of the achievements list and claims its reward. SetContent looks up the player's
 * progress and sets the texts, bar and layouts from it; it also remembers the achievement and the
 * view. OnClick_Collect sends the claim for the current level, and when the answer comes
 * FinishCollecting fills the row again from what was remembered.
 */
#include "game/events/achievements/achievement_item.h"

#include "game/backend/requests/network_client.h"
#include "game/events/achievements/achievements_tab_view_items.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/services/achievements_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(AchievementRewardItem);
COMPONENT(AchievementItem);

void AchievementItem::SetContent(const AchievementItemData& achievement, AchievementsTabViewItems& view) {
  achievementItemData = &achievement;
  itemsView = &view;
  object().name = achievement.id;
  const auto* progress = AchievementTrack::GetAchievementProgressById(achievement.id);
  const int level = progress ? progress->level : 0;
  const bool claimed = achievement.Claimed();
  int target = 0;
  // The level is an index into the levels. With three of them, a level of 3 means that none is
  // left, and the target stays 0.
  if (level < static_cast<int>(achievement.levels.size())) {
    const AchievementItemData::Level& next = achievement.levels[size_t(level)];
    target = next.target;
    SetRewards(next.reward ? next.reward->achievementPoints : 0);
  }
  itemIcon->sprite = UIBank::FindSprite("ACHIEVEMENT_" + achievement.id);
  itemHeader->text = achievement.GetLocalizedName(level);
  itemDescription->text = achievement.GetLocalizedDescription(level);
  progressBar.fill->color = UIBank::FindColor("ACHIEVEMENT_FILL_COLOUR");
  progressBar.SetContent(progress ? progress->score : 0, target, claimed, 0);
  claimedLayout->SetActive(claimed);
  collectLayout->SetActive(achievement.IsCollectable());
}

void AchievementItem::SetRewards(int points) {
  // The row is filled again after each claim, so the old rewards must go first or they would pile
  // up.
  rewardsArea->DestroyChildren();
  if (points > 0) AddRow(rewardItemPrototype, *rewardsArea).SetContent(missionPointsIcon, points);
}

void AchievementItem::OnClick_Collect() {
  if (!achievementItemData || !achievementItemData->IsCollectable()) return;
  const int level = AchievementTrack::GetAchievementProgressById(achievementItemData->id)->level;
  if (!achievementItemData->levels[size_t(level)].reward) return;
  // The callback holds the BusyScope, which therefore lasts until the callback itself is released,
  // even if the row is gone by then.
  auto collected = [row = Ref<AchievementItem>(this), busy = BusyScope()] {
    if (row) row->FinishCollecting();
  };
  // Not on this row: the list may be made anew before the answer comes.
  AchievementsService::Async_ClaimAchievement(*NetworkClient::Instance(), achievementItemData->id, level,
                                              collected);
}

void AchievementItem::FinishCollecting() {
  UIObservables::Refresh();
  if (!itemsView) return;
  SetContent(*achievementItemData, *itemsView);
  AchievementsTabViewItems::CheckForRewardFlag();
}

}  // namespace game
