/*
 * Fills one toggle with a clothing set and passes a click on it to the character view. Initialize
 * comes first, since ShowOn reads the set without a check, while OnClick does nothing until set
 * and view are there.
 */
#include "game/social/rider/clothing_set_button.h"

#include "game/audio/ui_sounds.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/clothing_icons_streamer.h"
#include "game/social/rider/character_select_view.h"

namespace game {

COMPONENT(ClothingSetButton);

void ClothingSetButton::Initialize(const ClothingSet& clothingSet, CharacterSelectView& view, bool isOn) {
  object().name = clothingSet.id;
  clothingSet_ = &clothingSet;
  characterSelectView_ = view;
  toggle->SetSilently(isOn);
  icon->picture = ClothingIconsStreamer::IconPath(clothingSet.icon);
  nameText->text = LocalizationHelper::Find(clothingSet.name);
}

void ClothingSetButton::ShowOn(ClothingData::Gender gender) {
  for (const std::string& id : clothingSet_->clothing) {
    const ClothingData* item = ClothingData::Find(id);
    // When several outfits in the set suit the gender, the last one gives the picture; when none
    // does, the earlier picture stays.
    if (item && item->Group() == ClothingData::ClothingGroup::Outfit && item->ForGender(gender))
      icon->picture = ClothingIconsStreamer::IconPath(item->ForGender(gender)->icon);
  }
}

void ClothingSetButton::OnClick() {
  if (!clothingSet_ || !characterSelectView_) return;
  UISounds::Play(AudioEnum::ChangeClothing);
  characterSelectView_->ChangeClothingSet(*clothingSet_);
}

}  // namespace game
