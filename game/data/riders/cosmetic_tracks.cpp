/*
 * Matches the current player's record with the tables to tell which cosmetics he owns and which
 * animation he shows. The record holds ids; the functions test an id against them or return
 * pointers to the matching table entries. Without a current player the lists are empty and the
 * answers are no or null.
 */
#include "game/data/riders/cosmetic_tracks.h"

#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"

namespace game {

namespace {

// In the order of the table.
template <class T>
std::vector<const T*> Owned(const std::vector<T>& table, const std::vector<std::string>& ids) {
  // Walking the table instead of the ids leaves out ids that the table lacks, and lists an entry
  // once even if its id was unlocked twice.
  std::vector<const T*> owned;
  for (const T& entry : table)
    if (Contains(ids, entry.id)) owned.push_back(&entry);
  return owned;
}

}  // namespace

std::vector<const VictoryAnimationData*> GetSelectableAnimations() {
  const DataContext& data = DataContext::Current();
  if (!data.player) return {};
  return Owned(data.tables->victoryAnimations->victoryAnimations,
               data.player->victoryAnimationTrack.unlockedAnimations);
}

const VictoryAnimationData* GetSelectedAnimation() {
  const PlayerData* player = DataContext::Current().player;
  // A chosen id decides alone: if the table lacks it the result is null, and the random pick is
  // not used.
  if (player && !player->victoryAnimationTrack.selectedAnimation.empty())
    return VictoryAnimationData::FindAnimationById(player->victoryAnimationTrack.selectedAnimation);
  const std::vector<const VictoryAnimationData*> selectable = GetSelectableAnimations();
  // The index counts within the owned animations, not within the whole table.
  auto* pick = ElementAt(selectable, VictoryAnimationTrack::currentAnimationIndex);
  return pick ? *pick : nullptr;
}

bool IsAnimationOwned(std::string_view id) {
  const PlayerData* player = DataContext::Current().player;
  return player && Contains(player->victoryAnimationTrack.unlockedAnimations, id);
}

std::vector<const TrailEffectData*> GetSelectableEffects() {
  const DataContext& data = DataContext::Current();
  if (!data.player) return {};
  return Owned(data.tables->trailEffects->trailEffects, data.player->trailEffectTrack.unlockedEffects);
}

bool IsEffectOwned(std::string_view id) {
  const PlayerData* player = DataContext::Current().player;
  return player && Contains(player->trailEffectTrack.unlockedEffects, id);
}

bool IsClothingOwned(const ClothingData* item) {
  const PlayerData* player = DataContext::Current().player;
  // Ownership goes by unlock group, not by item id, so items that share a group are owned
  // together.
  return player && item && Contains(player->unlocks, item->unlockGroup);
}

// The gender check comes first because the form is then read without a further test. A form with
// no points at all also counts as nothing.
bool IsNothing(const ClothingData& item, ClothingData::Gender gender) {
  return item.HasSetForGender(gender) &&
         std::ranges::all_of(item.ForGender(gender)->assembly.assemblyPoints,
                             [](const AssemblyPoint& point) { return point.prefabsList.empty(); });
}

}  // namespace game
