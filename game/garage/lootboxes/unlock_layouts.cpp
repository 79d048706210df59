#include "game/garage/lootboxes/unlock_layouts.h"

#include "game/data/data_manager.h"
#include "game/data/markup.h"
#include "game/foundation/localization_helper.h"
#include "game/ui/page_manager.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(UnlockLayoutClothing);
COMPONENT(UnlockLayoutVictoryAnimation);
COMPONENT(UnlockLayoutTrailEffect);
COMPONENT(UnlockLayoutMentor);
COMPONENT(UnlockLayoutDailyChallenges);
COMPONENT(UnlockLayoutScrub);
COMPONENT(UnlockLayoutTrick);

void UnlockLayoutBase::OnClick_Collect() { PageManager::CloseOverlay(); }

void UnlockLayoutList::ShowItems(const std::vector<std::string>& ids) {
  if (!contentPanel || !itemPrototype) return;
  contentPanel->DestroyChildren();
  itemPrototype->SetActive(false);
  for (const std::string& id : ids) {
    Object& item = Object::Copy(*itemPrototype, contentPanel.Get());
    item.SetActive(true);
    if (auto* tile = item.FindInChildren<ItemTile>(true)) tile->ShowItem(id);
  }
}

void UnlockLayoutClothing::SetContent(const RewardTrackItemBase*, const LootboxReward* reward) {
  std::vector<std::string> clothes;
  for (const std::string& group : reward ? reward->unlocks : std::vector<std::string>())
    for (const ClothingData* item : DataContext::Current().tables->clothing->FindWithUnlockGroup(group))
      clothes.push_back(item->id);
  ShowItems(clothes);
}

void UnlockLayoutVictoryAnimation::SetContent(const RewardTrackItemBase*, const LootboxReward* reward) {
  ShowItems(reward ? reward->victoryAnimations : std::vector<std::string>());
}

void UnlockLayoutTrailEffect::SetContent(const RewardTrackItemBase*, const LootboxReward* reward) {
  ShowItems(reward ? reward->trailEffects : std::vector<std::string>());
}

void UnlockLayoutMentor::SetContent(const RewardTrackItemBase* unlockData, const LootboxReward*) {
  if (!unlockData) return;
  if (description)
    description->text = WithColoredAccents(LocalizationHelper::Find("UNLOCK_DESCRIPTION_MENTORS"),
                                           UIBank::FindColor("HIGHLIGHT_YELLOW"));
  if (unlockData->Goal() != RewardTrackItemBase::GoalType::UnlockMentors) return;
  const TrickDefinition* trick =
      DataManager::TrickDatabase().Find(MentorData::GetTrickForMentor(unlockData->parameter));
  if (!trick) return;
  if (trickIcon) trickIcon->sprite = trick->icon;
  if (trickName) trickName->text = trick->LocalizedName();
}

}  // namespace game
