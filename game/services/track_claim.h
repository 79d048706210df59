#pragma once

#include "game/data/item_source.h"
#include "game/data/reward_track.h"

namespace game {

// What every claim on a track of rewards begins with, before the server has answered.
struct TrackClaim {
  // Money is the player's at once; a box, clothes or a trail are expected. False for what no such track
  // gives.
  static bool Begin(const RewardTrackItemBase& item, ItemSource source);
};

}  // namespace game
