#pragma once

#include "game/foundation/calls/ui_calls.h"

namespace game {

// "Please wait" lies over the screen for as long as one of these lives: in a routine that waits for the
// server, or copied into the callbacks of a request. However the wait ends, the overlay goes.
class BusyScope {
 public:
  BusyScope() { Count(true); }
  BusyScope(const BusyScope& other) : game_(other.game_) { Count(true); }
  ~BusyScope() { Count(false); }
  BusyScope& operator=(const BusyScope&) = delete;

  // The overlay was taken away for a reload: the end of an old scope must not lower what the new game raises.
  static void ForgetAll() { ++currentGame_; }

 private:
  void Count(bool busy) const {
    if (game_ == currentGame_) Upstairs<UiCalls>().SetBusy(busy);
  }

  static inline int currentGame_ = 0;
  int game_ = currentGame_;
};

}  // namespace game
