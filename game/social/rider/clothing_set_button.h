/*
 * Declares the toggle for one clothing set, which is filled by Initialize and reports clicks
 * through OnClick.
 */
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "game/data/riders/clothing_data.h"

namespace game {

class CharacterSelectView;

// One of the outfits that a new rider may choose from.
class ClothingSetButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(ClothingSetButton, icon, nameText, toggle)
  ACTIONS(OnClick)
  Ref<RawImage> icon;
  Ref<Text> nameText;
  Ref<Toggle> toggle;

  void Initialize(const ClothingSet& clothingSet, CharacterSelectView& view, bool isOn);
  void ShowOn(ClothingData::Gender gender);
  void OnClick();

 private:
  // Points at the caller's set and isn't a copy, so the set must outlive the button's use of it.
  const ClothingSet* clothingSet_ = nullptr;
  Ref<CharacterSelectView> characterSelectView_;
};

}  // namespace game
