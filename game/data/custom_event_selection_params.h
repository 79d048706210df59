#pragma once

#include <string>

#include "engine/core/type.h"

namespace game {

// What a host has chosen for an event of their own.
struct CustomEventSelectionParams {
  FIELDS(CustomEventSelectionParams, hourDuration, prizeValue, bikeTier, biome, levelId, bikeSelection,
         bikeId)
  float hourDuration = -1;  // -1: not chosen
  int prizeValue = -1;
  int bikeTier = 0;
  std::string biome;
  std::string levelId;        // empty: a random track
  std::string bikeSelection;  // "FixedBike", "BikeTier" or "OwnedBike"
  std::string bikeId;
};

}  // namespace game
