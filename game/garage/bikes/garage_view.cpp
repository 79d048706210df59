/*
 * Stands between the list of bikes and the garage page, which must be set before activation: the
 * list gets this view as its context, and a change of bike is passed on to the page.
 */
#include "game/garage/bikes/garage_view.h"

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/garage/bikes/garage_page.h"

namespace game {

COMPONENT(GarageView);

void GarageView::OnViewActivated(std::string) {
  garagePage->bikeStatsPanel->SetContent(PlayerDataService::PlayerData()->RecentBike());
  bikeSelectionView->Initialize(*this);
}

void GarageView::OnBikeChanged(const BikeData* bike) { garagePage->OnBikeChanged(bike, false); }

void GarageView::OpenUpgradePopup() {
  garagePage->ShowUpgradeBike(PlayerDataService::PlayerData()->RecentBike());
}

}  // namespace game
