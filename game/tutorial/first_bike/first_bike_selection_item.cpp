#include "game/tutorial/first_bike/first_bike_selection_item.h"

#include "game/data/bikes/bike_data.h"

namespace game {

COMPONENT(FirstBikeSelectionItem);

void FirstBikeSelectionItem::Initialize(const BikeData& bike) {
  bikeName->SetText(bike.LocalizedModelName());
  nickName->text = bike.LocalizedNickname();
  bikePerformancePanel->SetContent(&bike, UpgradeType::Undefined, BikePerformancePanel::DISPLAY_FLAGS_DEFAULT,
                                   false);
}

}  // namespace game
