#include "engine/ui/tap_guard.h"

#include <algorithm>

#include "engine/core/time.h"

namespace engine {

void TapGuard::Raise() {
  constexpr float kDoubleTap = 0.3f;
  left_ = kDoubleTap;
}

// A page may take its time to open, and the finger doesn't wait for the picture.
void TapGuard::OnFrame() {
  constexpr float kLongestFrame = 0.1f;
  left_ -= std::min(Time::unscaledDelta, kLongestFrame);
}

}  // namespace engine
