#pragma once

#include <functional>

#include "game/foundation/upstairs.h"

namespace game {

// What pages and races ask of the screens of events.
struct EventCalls {
  virtual ~EventCalls() = default;
  virtual void ShowTimeUp(std::function<void()> onContinue) { onContinue(); }
  virtual void HideEventLandingPage() {}
};

}  // namespace game
