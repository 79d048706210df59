#pragma once

#include "game/data/player/fuel.h"

namespace game {

// What the server answers when a video has been watched for fuel. It counts those of all of the player's
// devices.
struct FuelForVideo : Fuel {
  FIELDS_OF(FuelForVideo, Fuel, nextVideo)
  int64_t nextVideo = 0;  // server time from which a video earns fuel again; 0: the next one does
};

}  // namespace game
