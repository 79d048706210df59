#pragma once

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
};

}  // namespace game
