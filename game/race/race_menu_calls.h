#pragma once

#include "game/foundation/calls/upstairs.h"
#include "game/race/bike/bike_host.h"

namespace game {

// What a race asks of the menus that lie over it.
// RaceMenuAnswers answers, in menus/menu_answers.h.
struct RaceMenuCalls {
  virtual ~RaceMenuCalls() = default;
  virtual void EnablePauseButton(bool /*enabled*/) {}
  // Flip whether they are shown at all, whatever state they are in.
  virtual void TogglePauseMenu() {}
  virtual void ToggleControlButton() {}
  virtual void SetControlHint(ControlHint) {}
  virtual bool DialogueVisible() { return false; }
};

}  // namespace game
