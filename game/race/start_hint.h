#pragma once

#include "engine/core/component.h"

namespace game {
using namespace engine;

// Tells the rider how to start, as long as the race waits for it.
class StartHint : public Component {
 public:
  FIELDS(StartHint)
  void OnFrame() override;

 private:
  float shown_ = 0;
};

}  // namespace game
