#pragma once

#include "game/garage/lootboxes/bike_perk_item.h"

namespace game {

struct BikeData;
struct BikeSkinData;

// The perk of the chosen paint job, and on request those of all paint jobs of the bike.
class BikePerksWidget : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(BikePerksWidget, skinPerkItem, perkPrototype, bikePerksContainer, foldout, buttonLayoutClosed,
         buttonLayoutOpen)
  ACTIONS(OnClick_PerkButton, OnClick_Headerbar)
  Ref<BikePerkItem> skinPerkItem, perkPrototype;
  Ref<Object> bikePerksContainer;
  Ref<Object> foldout;  // the list of all
  Ref<Object> buttonLayoutClosed, buttonLayoutOpen;

  void SetContent(const BikeData* bike, const BikeSkinData* skin);
  void SetTooltipVisible(bool visible);
  void OnClick_PerkButton();
  void OnClick_Headerbar();

 private:
  void PopulatePerksWidget(const BikeData* bike);

  std::string selectedBikeId_;
  bool tooltipVisible_ = false;
};

}  // namespace game
