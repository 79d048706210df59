#pragma once

#include "game/garage/bikes/bike_performance_panel.h"
#include "game/ui/text3d/text_object_3d.h"

namespace game {

// What is written about one of the two first bikes.
class FirstBikeSelectionItem : public engine::Component {
 public:
  FIELDS(FirstBikeSelectionItem, bikeName, nickName, bikePerformancePanel)
  Ref<TextObject3D> bikeName;
  Ref<Text> nickName;
  Ref<BikePerformancePanel> bikePerformancePanel;

  // Its bars show how it differs from the other one: on the scale of all bikes both are beginners.
  void Initialize(const BikeData& bike, const BikeData& other);
};

}  // namespace game
