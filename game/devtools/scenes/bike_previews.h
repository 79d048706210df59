#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"

namespace game {

// Puts a bike together in the AvatarSet below, for scenes in which bikes are looked at.
class BikePreview : public Component {
 public:
  FIELDS(BikePreview, skin)
  std::string skin;  // "BIKE_TIER_1_KTM_125XC_EMBER"
  void OnStarted() override;
};

// The keys left and right leaf through some objects, of which one is seen at a time.
class SwapBikeVisualPreviews : public Component {
 public:
  FIELDS(SwapBikeVisualPreviews, objects, index)
  std::vector<Ref<Object>> objects;
  int index = 0;
  void OnFrame() override;
};

}  // namespace game
