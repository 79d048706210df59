#pragma once

#include <string_view>
#include <vector>

#include "game/data/riders/clothing_data.h"
#include "game/data/riders/cosmetics.h"

// What the current player may show off, and what he has chosen: readings of his record's
// VictoryAnimationTrack, TrailEffectTrack and clothes.
namespace game {

std::vector<const VictoryAnimationData*> GetSelectableAnimations();
// The chosen one, or else the one that VictoryAnimationTrack::SetNextRandomAnimation has picked for this
// race. Null when he owns none.
const VictoryAnimationData* GetSelectedAnimation();
bool IsAnimationOwned(std::string_view id);

std::vector<const TrailEffectData*> GetSelectableEffects();
bool IsEffectOwned(std::string_view id);

bool IsClothingOwned(const ClothingData* item);  // no for none

// A piece of clothing that only takes another one off, such as "Nothing" for the back.
bool IsNothing(const ClothingData& item, ClothingData::Gender gender);

}  // namespace game
