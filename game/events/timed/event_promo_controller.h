#pragma once

#include <functional>

#include "game/services/event_service.h"

namespace game {

// Announces an event at the end of the boot. It has no view yet, so a promotion counts as seen at once.
class EventPromoController {
 public:
  static void BeginDownload(const EventData& event) { event_ = event; }
  static bool DownloadCompleted() { return true; }
  static void Show(std::function<void()> dismissAction) {
    EventService::SendEventPromoShown(event_);
    dismissAction();
  }

 private:
  static inline EventData event_;
};

}  // namespace game
