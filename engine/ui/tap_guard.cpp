#include "engine/ui/tap_guard.h"

#include <algorithm>

#include "engine/core/time.h"

namespace engine {

namespace {
constexpr float kDoubleTap = 0.3f;  // seconds
}

void TapGuard::Raise() { left_ = kDoubleTap; }

void TapGuard::Raise(const Object& panel) {
  panel_ = &panel;
  panelLeft_ = kDoubleTap;
}

bool TapGuard::Keeps(const Object* underFinger) {
  return IsUp() || (panelLeft_ > 0 && panel_ && underFinger && underFinger->IsBelow(*panel_));
}

// A page may take its time to open, and the finger doesn't wait for the picture.
void TapGuard::OnFrame() {
  constexpr float kLongestFrame = 0.1f;
  const float passed = std::min(Time::unscaledDelta, kLongestFrame);
  left_ -= passed;
  panelLeft_ -= passed;
}

}  // namespace engine
