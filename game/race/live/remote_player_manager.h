#pragma once

#include "game/data/races/ghosts.h"

namespace game {

// The opponent of a live race, as far as the results need to know them.
struct RemotePlayerManager {
  static inline std::shared_ptr<const OpponentData> remotePlayerData = std::make_shared<OpponentData>();
  static const std::shared_ptr<const OpponentData>& GetRemotePlayerData() { return remotePlayerData; }
};

}  // namespace game
