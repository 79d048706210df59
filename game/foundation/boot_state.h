#pragma once

namespace game {

// How far the game has come up, for everyone who must wait with it. The BootLoader writes it.
struct BootState {
  static inline bool allLoaded = false;         // every service has its data
  static inline bool playerDataLoaded = false;  // the player record was fetched since the last reload
  static inline bool gameHasFocus = false;

  static bool AllLoaded() { return allLoaded; }  // to wait for: co_await Until(BootState::AllLoaded)
};

}  // namespace game
