#pragma once

#include <algorithm>

#include "engine/input/screen.h"

namespace game {

// Pixels of a phone that is 1080 across, for each of the window's. Gestures are measured in them, so that
// they feel the same on every screen.
inline float PhonePixels() {
  return 1080 / float(std::max(1, std::min(engine::Screen::Width(), engine::Screen::Height())));
}

}  // namespace game
