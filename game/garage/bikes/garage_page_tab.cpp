#include "game/garage/bikes/garage_page_tab.h"

#include "game/garage/bikes/garage_page.h"

namespace game {

COMPONENT(GaragePageTab);

void GaragePageTabView::StreamBike(const BikeData* bike) {
  if (garagePage) garagePage->StreamBike(bike);
}

void GaragePageTab::SetActive(bool active) {
  active_ = active;
  if (button) button->interactable = !active;
  if (activeIndicator) activeIndicator->SetActive(active);
  const Color color = active ? textColorActive : textColorInactive;
  if (tabText) tabText->color = color;
  for (const Ref<Image>& icon : icons)
    if (icon) icon->color = color;
}

}  // namespace game
