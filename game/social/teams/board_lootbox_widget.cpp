/*
 * Shows the next box of a team's board, the row of all its boxes and the progress towards the next
 * one. SetContent keeps copies of the next box and of those ready to collect, and the drawing
 * methods read these, so they must be stored before the row and the picture are drawn. A touch
 * either hands the ready boxes to the mission tier block or shakes the lock.
 */
#include "game/social/teams/board_lootbox_widget.h"

#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/rewards/growth.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/text/localization_helper.h"
#include "game/social/teams/mission_tier_block.h"
#include "game/widgets/helpers/shake.h"

namespace game {

COMPONENT(BoardRewardHeaderItem);
COMPONENT(BoardLootboxWidget);

using Type = RewardLootbox::Type;

namespace {

// Gives null when the database has no entry for the box, so callers must test the result.
const LootboxVisualDefinition* LookOf(const RewardLootbox& lootbox) {
  return DataManager::LootboxVisualDefinitionDatabase().Find(lootbox.visualization);
}

}  // namespace

void BoardRewardHeaderItem::SetContent(const RewardLootbox& lootbox, bool highlight) {
  // Without an entry the image keeps the sprite it had.
  if (const LootboxVisualDefinition* look = LookOf(lootbox)) lootboxImage->sprite = look->sprite;
  header->text =
      lootbox.LootboxType() == Type::CompleteMissions
          ? LocalizationHelper::Format("TEAM_COOP_COMPLETE_MISSIONS", {std::to_string(lootbox.target)})
          : LocalizationHelper::Find("TEAM_COOP_COMPLETE_ALL");
  canvasGroup->alpha = highlight ? 1 : 0.5f;
  bg->SetEnabled(highlight);
  const bool collected = lootbox.Claimed();
  check->SetEnabled(collected);
  // A claimed box is drawn half transparent, on top of any dimming by the group above.
  lootboxImage->color = {1, 1, 1, collected ? 0.5f : 1};
}

void BoardLootboxWidget::ProgressBar::SetContent(int value, int target) const {
  // Avoids a division by zero: a target of 0 counts as full. With 3 of 5 the bar stands at 0.6 and
  // the text reads "3/5"; with 7 of 5 both stop at the target, giving 1 and "5/5".
  fill->value = target > 0 ? Clamp01(static_cast<float>(value) / static_cast<float>(target)) : 1;
  fillText->text = std::to_string(std::min(value, target)) + "/" + std::to_string(target);
}

std::vector<RewardLootbox> BoardLootboxWidget::GetClaimableLootboxes(
    const std::vector<const RewardLootbox*>& unclaimed) {
  // Holds copies, so the list stays usable after the board it came from has changed. Boxes count
  // as the same if their reward is equal; for ready boxes with rewards A, B and A it returns the
  // first A and B.
  std::vector<RewardLootbox> claimable;
  for (const RewardLootbox* lootbox : unclaimed)
    if (lootbox->Claimable() && !FindBy(claimable, &RewardLootbox::reward, lootbox->reward))
      claimable.push_back(*lootbox);
  return claimable;
}

void BoardLootboxWidget::SetContent(const RewardLootbox& next, const Board& board,
                                    MissionTierBlock& missionTierBlock) {
  const Type type = next.LootboxType();
  object().SetActive(type != Type::Undefined);
  // Cleared before the early return, so that a hidden widget has no box left over from an earlier
  // board and OnClick does nothing.
  nextLootboxData_.reset();
  if (type == Type::Undefined) return;
  nextLootboxData_ = next;
  claimable_ = GetClaimableLootboxes(board.GetUnclaimedRewards());
  missionTierBlock_ = missionTierBlock;
  // Needs both nextLootboxData_ and claimable_ from above: one gives the highlight, the other
  // decides on the overlays for collecting several.
  SetRewardTrackContent(board);
  const bool counts = type == Type::CompleteMissions;
  if (counts) progressBar.SetContent(board.MissionsCompleted(), next.target);
  // Must come before ShowPicture, which reads this active flag to choose between the two titles.
  progressBar.root->SetActive(counts);
  bgImage->SetEnabled(counts);
  ShowPicture();
}

void BoardLootboxWidget::ShowPicture() {
  // Reads the stored box without a test, so it may run only after SetContent has set it.
  const LootboxVisualDefinition* look = LookOf(*nextLootboxData_);
  const bool counts = progressBar.root->activeSelf();
  // Without an entry for its look, the box shows neither picture nor title, but the tier text is
  // still set.
  lootboxImage->SetEnabled(look != nullptr);
  lootboxText_Default->SetEnabled(look && counts);
  lootboxText_NoSlider->SetEnabled(look && !counts);
  tierText->text =
      LocalizationHelper::Format("LOOTBOX_TIER", {std::to_string(BestTier(*DataContext::Current().player))});
  if (!look) return;
  lootboxImage->sprite = look->sprite;
  (counts ? lootboxText_Default : lootboxText_NoSlider)->text = look->LocalizedTitle();
}

void BoardLootboxWidget::SetRewardTrackContent(const Board& board) {
  const std::vector<Object*>& places = rewardTrack->Children();
  for (size_t i = 0; i < places.size(); ++i) {
    // The places are fixed and the boxes vary: with five places and three boxes the last two
    // places are hidden. Boxes beyond the last place are not drawn.
    const RewardLootbox* lootbox = ElementAt(board.rewardLootboxes, i);
    places[i]->SetActive(lootbox != nullptr);
    if (lootbox)
      places[i]->Find<BoardRewardHeaderItem>()->SetContent(*lootbox,
                                                           lootbox->reward == nextLootboxData_->reward);
  }
  const bool ready = nextLootboxData_->Claimable();
  for (const Ref<Object>& overlay : collectOverlays) overlay->SetActive(ready);
  // The second set of overlays needs more than one box to collect. With one ready box only the
  // first set shows, with two both do.
  for (const Ref<Object>& overlay : collectAllOverlays) overlay->SetActive(ready && claimable_.size() > 1);
  lockImage->SetEnabled(!ready);
}

void BoardLootboxWidget::OnClick() {
  if (!nextLootboxData_) return;
  // Not ready yet: the lock shakes and nothing is opened.
  if (!nextLootboxData_->Claimable()) return Shake(lockAnimator);
  missionTierBlock_->OpenBoardLootboxes(claimable_);
}

}  // namespace game
