#pragma once

#include <cmath>

#include "engine/core/time.h"

namespace engine {

// For what moves a little in every frame, so that it is as fast at any frame rate: its amounts are those of a
// sixtieth of a second.
struct FramePace {
  // How many of them this frame has.
  static float Sixtieths() { return Time::delta * 60; }
  // The part of a gap that closes in this frame, where `share` of it closes in each of them.
  static float Eased(float share) { return 1 - std::pow(1 - share, Sixtieths()); }
};

}  // namespace engine
