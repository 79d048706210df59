#pragma once

namespace game {

class PlayerData;

// The gold that a host puts up for an event. Anybody may begin anew under another name, collect the presents
// and hand them on as a prize. So a host gives away no more than he has ridden for or bought; who plays earns
// less gold than that.
struct PrizeMoney {
  static int MayPutUp(const PlayerData& host);  // from now on
  static void PutUp(PlayerData& host, int gold);
};

}  // namespace game
