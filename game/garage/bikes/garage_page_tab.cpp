/*
 * Hands a view's bike on to the garage page, if it has one, and remembers whether a tab is active.
 */
#include "game/garage/bikes/garage_page_tab.h"

#include "game/garage/bikes/garage_page.h"

namespace game {

COMPONENT(GaragePageTab);

void GaragePageTabView::StreamBike(const BikeData* bike) {
  if (garagePage) garagePage->StreamBike(bike);
}

void GaragePageTab::SetActive(bool active) {
  active_ = active;
  ShowAsActive(active);
}

}  // namespace game
