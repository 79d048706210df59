/*
 * Interprets the rewards of a point track and keeps the daily loyalty claims. Type texts become
 * goal types, and parameters are split on demand. Fold turns a flat list into one where a second
 * reward hangs under the first at its score, which lets FindItem find both by that score.
 */
#include "game/data/reward_track.h"

#include "game/data/find.h"
#include "game/data/text.h"

namespace game {

RewardTrackItemBase::GoalType RewardTrackItemBase::Goal() const {
  static constexpr std::pair<const char*, GoalType> kTypes[] = {
      {"SOFT_CURRENCY", GoalType::SoftCurrency},
      {"HARD_CURRENCY", GoalType::HardCurrency},
      {"RANK", GoalType::Rank},
      {"UNLOCK_MENTOR", GoalType::UnlockMentors},
      {"UNLOCK_TRICK", GoalType::UnlockTrick},
      {"UNLOCK_SCRUB", GoalType::UnlockScrub},
      {"UNLOCK_CLOTHING", GoalType::UnlockClothing},
      {"UNLOCK_DAILY", GoalType::UnlockDaily},
      {"UNLOCK_CLOTHING_CUSTOM", GoalType::UnlockClothingCustomVisuals},
      {"LOOTBOX_CUSTOM", GoalType::LootboxCustom},
      {"TOKEN_STORE_CURRENCY", GoalType::TokenStoreCurrency},
      {"TRAIL_EFFECT", GoalType::UnlockTrailEffect}};
  for (auto [text, value] : kTypes)
    if (type == text) return value;
  // The table is searched first, so "LOOTBOX_CUSTOM" keeps its own type and only other texts with
  // this prefix become Lootbox.
  return type.starts_with("LOOTBOX") ? GoalType::Lootbox : GoalType::Undefined;
}

bool RewardTrackItemBase::IsCurrency() const {
  GoalType goal = Goal();
  return goal == GoalType::SoftCurrency || goal == GoalType::HardCurrency ||
         goal == GoalType::TokenStoreCurrency;
}

// Counts from 0: with "100;gold", 1 gives "gold" and 2 gives nothing.
std::optional<std::string> RewardTrackItemBase::GetCustomParam(int i) const {
  if (parameter.empty() || i < 0) return {};
  std::vector<std::string> parts = Split(parameter, ';');
  if (i >= static_cast<int>(parts.size())) return {};
  return parts[i];
}

// A part that exists but is empty counts as missing.
bool RewardTrackItemBase::HasCustomParam(int i) const { return !GetCustomParam(i).value_or("").empty(); }

// Compares only neighbours, so equal scores must stand next to each other. Scores 10, 20, 20, 30
// leave three items, the middle one with a subItem.
void RewardTrackItemBase::Fold(std::vector<RewardTrackItemBase>& items) {
  std::vector<RewardTrackItemBase> folded;
  for (RewardTrackItemBase& item : items) {
    if (folded.empty() || folded.back().score != item.score) {
      folded.push_back(std::move(item));
      continue;
    }
    // Set before the move, so that the flag travels with the item.
    item.isSubItem = true;
    folded.back().subItem = std::make_shared<RewardTrackItemBase>(std::move(item));
  }
  items = std::move(folded);
}

const RewardTrackItemBase* RewardTrackItemBase::FindItem(const std::vector<RewardTrackItemBase>& items,
                                                         int score) {
  for (const RewardTrackItemBase& item : items)
    if (item.score == score) return &item;
  return nullptr;
}

bool LoyaltyTrackState::CanCollect(int index) const {
  return canClaim && index == trackIndex && Contains(unclaimed, index);
}

bool LoyaltyTrackState::IsClaimed(int index) const { return Contains(claimed, index); }

// Lowers canClaim for the whole track, so CanCollect() refuses every index until it is set again;
// trackIndex stays.
void LoyaltyTrackState::LocalClaimReward(int rewardIndex) {
  AddOnce(claimed, rewardIndex);
  std::erase(unclaimed, rewardIndex);
  canClaim = false;
}

}  // namespace game
