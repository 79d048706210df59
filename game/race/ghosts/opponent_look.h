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

  ClothingData::Gender VisibleGender() const {  // Male where nothing says it
    return gender == ClothingData::Gender::Female ? gender : ClothingData::Gender::Male;
  }
  static OpponentLook Of(const OpponentData& opponent);
};

}  // namespace game
