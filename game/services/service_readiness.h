#pragma once

#include <functional>
#include <string>

#include "engine/core/routine.h"

// Hosted events have nothing to fetch yet: they are ready at once, and empty.
namespace game {

struct CustomEventsService {
  static inline bool CustomEventDataReady = true;
  static engine::Routine Async_QueryCustomEvents(engine::Component&) { co_return; }
  static void HandleDeepLinkRedirect(const std::string& /*eventCode*/, std::function<void()> onComplete) {
    onComplete();
  }
};

}  // namespace game
