#pragma once

#include "game/race/game_mode_accessor.h"

// Races against a live opponent. There are none yet, so there is nothing to connect to.
namespace game {

struct PhotonManager {
  static PhotonManager& GetInstance() {
    static PhotonManager instance;
    return instance;
  }
};

struct PvpManager {
  static PvpManager& GetInstance() {
    static PvpManager instance;
    return instance;
  }
  void Quit() { GameModeAccessor::ResetGameMode(); }
};

}  // namespace game
