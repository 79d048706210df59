#pragma once

#include "engine/core/routine.h"
#include "game/foundation/calls/upstairs.h"

namespace game {

// What the rooms below ask of the boot.
// BootAnswers answers, in boot/wiring.cpp.
struct BootCalls {
  virtual ~BootCalls() = default;
  virtual void ReloadGame(bool /*reloadData*/) {}
  virtual bool Reloading() { return false; }  // what stands is about to go
  // A request got no answer. Ends when the game's own server, if it has one, listens again; abandoned when it
  // can't be started, which the player has then been told, unless it was asked for `quietly`.
  virtual Routine WakeServer(Component& /*host*/, bool /*quietly*/ = false) { return {}; }
};

}  // namespace game
