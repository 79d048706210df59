/*
 * Fills the parts of the unlock page, one layout for each kind of unlocked thing. The lists take
 * ids from the reward and pass them to ShowItems, which rebuilds the panel from a prototype tile;
 * clothing first waits until its icons have been streamed. The mentor layout reads the reward
 * track's item instead and looks up a portrait and a trick by its parameter.
 */
#include "game/garage/lootboxes/unlock_layouts.h"

#include "game/data/markup.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_character.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/clothing_icons_streamer.h"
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

// Replaces the whole list, so an empty one just clears the panel. The prototype has to live
// outside `contentPanel`, whose children are destroyed before it is copied.
void UnlockLayoutList::ShowItems(const std::vector<std::string>& ids) {
  if (!contentPanel || !itemPrototype) return;
  contentPanel->DestroyChildren();
  itemPrototype->SetActive(false);
  for (const std::string& id : ids) {
    Object& item = AddCopy(*itemPrototype, *contentPanel);
    if (auto* tile = item.FindInChildren<ItemTile>(true)) tile->ShowItem(id);
  }
}

void UnlockLayoutClothing::SetContent(const RewardTrackItemBase*, const LootboxReward* reward) {
  // Clears the tiles of an earlier reward at once, as the new ones come only after the streaming.
  ShowItems({});
  const PlayerData* player = DataContext::Current().player;
  if (!reward || !player) return;
  std::vector<std::string> ids;
  std::vector<const ClothingData*> unseen;
  for (const std::string& group : reward->unlocks)
    for (const ClothingData* item : DataContext::Current().tables->clothing->FindWithUnlockGroup(group)) {
      // Pieces without a set for the player's gender are neither listed nor streamed.
      if (!item->HasSetForGender(player->SelectedGender())) continue;
      ids.push_back(item->id);
      // Only icons that aren't there yet are requested, but `ids` keeps all the fitting pieces for
      // the tiles.
      if (!ClothingIconsStreamer::IsStreamed(item)) unseen.push_back(item);
    }
  if (!unseen.empty()) ClothingIconsStreamer::StreamContent(unseen, player->SelectedGender());
  task_CreateClothingItems(ids);
}

// Takes the ids by value: the caller's list is gone once SetContent returns, while this may still
// be waiting.
Routine UnlockLayoutClothing::task_CreateClothingItems(std::vector<std::string> clothes) {
  auto there = [] { return !ClothingIconsStreamer::IsStreaming(); };
  co_await Until(there);
  ShowItems(clothes);
}

void UnlockLayoutVictoryAnimation::SetContent(const RewardTrackItemBase*, const LootboxReward* reward) {
  // Without a reward the list is emptied.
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
  // The description suits any item, but only with this goal is `parameter` used as a mentor's key.
  if (unlockData->Goal() != RewardTrackItemBase::GoalType::UnlockMentors) return;
  if (portrait)
    portrait->sprite = NPCCharacter::FindCharacter(unlockData->parameter).Sprite(PortraitType::Token);
  const TrickDefinition* trick =
      DataManager::TrickDatabase().Find(MentorData::GetTrickForMentor(unlockData->parameter));
  // A mentor without a known trick leaves the icon and the name as they were.
  if (!trick) return;
  if (trickIcon) trickIcon->sprite = trick->icon;
  if (trickName) trickName->text = trick->LocalizedName();
}

}  // namespace game
