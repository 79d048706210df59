#pragma once

#include "game/data/item_source.h"
#include "game/data/rewards/reward_track.h"

namespace game {

// What every claim on a track of rewards begins with, before the server has answered.
struct TrackClaim {
  // Money is the player's at once; a box, clothes or a trail are expected. False for what no such track
  // gives.
  static bool Begin(const RewardTrackItemBase& item, ItemSource source);
};

// Numbers the claims of a subject. What is claimed counts as collected at once, and a state that the server
// wrote before it knew of that would offer the same again. So only one that knows of the last claim is taken.
class ClaimOrder {
 public:
  int Last() const { return last_; }
  int Next() { return ++last_; }
  void Answered(int claim) { answered_ = claim; }
  bool AllAnswered() const { return answered_ == last_; }

 private:
  int last_ = 0, answered_ = 0;
};

}  // namespace game
