/*
 * Declares the view that holds the list of the player's bikes and, as that list's context, takes
 * changes of bike and calls for the upgrade popup.
 */
#pragma once

#include "game/garage/bikes/bike_selection_view.h"
#include "game/garage/bikes/garage_page_tab.h"

namespace game {

// The garage's first tab: the player's bikes.
class GarageView : public GaragePageTabView, public IBikeSelectionViewContext {
 public:
  FIELDS_OF(GarageView, GaragePageTabView, bikeSelectionView)
  Ref<BikeSelectionView> bikeSelectionView;

  void OnViewActivated(std::string bikeId) override;
  void OnBikeChanged(const BikeData* bike) override;
  void OpenUpgradePopup() override;
};

}  // namespace game
