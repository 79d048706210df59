#pragma once

#include <functional>

namespace game {

// The dots on buttons behind which something new waits. The menus that have any put themselves in here.
struct AttentionMarkersHelper {
  static inline std::function<void()> Refresh = [] {};
};

}  // namespace game
