#pragma once

#include <functional>

#include "engine/core/routine.h"

namespace game {

// Base of what runs a menu scene: the main menu and the world map.
class UIMenuManager : public engine::Component {
 public:
  FIELDS(UIMenuManager)

 protected:
  engine::Routine task_DelayedFunction(float time, std::function<void()> callback);  // seconds of game time
};

}  // namespace game
