#pragma once

#include <functional>

namespace game {

// How far the game has come up, for everyone who must wait with it, and the way to bring it up anew. This is
// the BootLoader as the rooms below it see it: it writes and answers.
struct BootState {
  static inline bool allLoaded = false;         // every service has its data
  static inline bool playerDataLoaded = false;  // the player record was fetched since the last reload
  static inline bool gameHasFocus = false;
  static inline std::function<void(bool reloadData)> reloadGame = [](bool) {};
};

}  // namespace game
