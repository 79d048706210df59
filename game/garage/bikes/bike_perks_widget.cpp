/*
 * Builds one row per perk of each paint job of a bike, and shows the chosen paint job's perk apart
 * from that list. SetContent rebuilds the rows, while the open state of the list outlives the call
 * as long as the bike stays the same.
 */
#include "game/garage/bikes/bike_perks_widget.h"

#include "game/audio/ui_sounds.h"
#include "game/data/bikes/bike_skins.h"
#include "game/foundation/scenes/add_row.h"

namespace game {

COMPONENT(BikePerksWidget);

void BikePerksWidget::SetContent(const BikeData* bike, const BikeSkinData* skin) {
  if (!bike) return;
  PopulatePerksWidget(bike);  // each time: a paint job may have been bought
  std::vector<const BikeSkinPerkData*> perks = skin ? skin->Perks() : std::vector<const BikeSkinPerkData*>{};
  if (skinPerkItem) {
    skinPerkItem->object().SetActive(!perks.empty());
    if (!perks.empty()) skinPerkItem->SetContentUpgrade(*perks.front(), skin->Locked());
  }
  // Compared before the id is stored, so that a new paint job on the same bike leaves an open list
  // open.
  if (selectedBikeId_ != bike->id) SetTooltipVisible(false);
  selectedBikeId_ = bike->id;
}

void BikePerksWidget::PopulatePerksWidget(const BikeData* bike) {
  if (!bikePerksContainer || !perkPrototype) return;
  bikePerksContainer->DestroyChildren();
  for (const BikeSkinData* skin : BikeSkinData::FindSkinsForBike(bike))
    for (const BikeSkinPerkData* perk : skin->Perks())
      AddRow(perkPrototype, *bikePerksContainer).SetContentUpgrade(*perk, skin->Locked(), [this] {
        OnClick_Headerbar();
      });
}

void BikePerksWidget::SetTooltipVisible(bool visible) {
  tooltipVisible_ = visible;
  if (foldout) foldout->SetActive(visible);
  if (buttonLayoutOpen) buttonLayoutOpen->SetActive(visible);
  if (buttonLayoutClosed) buttonLayoutClosed->SetActive(!visible);
}

void BikePerksWidget::OnClick_PerkButton() {
  UISounds::Play(tooltipVisible_ ? AudioEnum::TooltipClose : AudioEnum::TooltipOpen);
  SetTooltipVisible(!tooltipVisible_);
}

void BikePerksWidget::OnClick_Headerbar() {
  // Closes but never opens, and goes through the button's handler to get its sound too.
  if (tooltipVisible_) OnClick_PerkButton();
}

}  // namespace game
