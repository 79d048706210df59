#pragma once

#include <memory>

#include "engine/core/component.h"

namespace game {

// Connects what each room asks of those above it with their answers, for as long as it lives. No other place
// in the game does.
class Wiring {
 public:
  explicit Wiring(Component& owner);
  ~Wiring();

 private:
  struct Rooms;
  std::unique_ptr<Rooms> rooms_;
};

}  // namespace game
