#pragma once

#include "game/services/event_service.h"
#include "game/ui/page.h"

namespace game {

// What a phase has brought the player. It claims it when he closes the page.
class EventPhaseCompletePopup : public Page {
 public:
  FIELDS_OF(EventPhaseCompletePopup, Page)
  void Initialize(const EventData& event);  // and shows itself
};

}  // namespace game
