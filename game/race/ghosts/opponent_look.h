#pragma once

#include "game/data/riders/clothing_data.h"

namespace game {

struct BikeData;
struct OpponentData;

// What an opponent rides and wears, on the track and on the podium.
struct OpponentLook {
  const BikeData* bike = nullptr;
  const AvatarAssembly* bikeParts = nullptr;
  AvatarAssembly clothes;
  ClothingData::Gender gender = ClothingData::Gender::Undefined;
  int skinTone = -1;

  static OpponentLook Of(const OpponentData& opponent);
};

}  // namespace game
