#pragma once

#include "engine/core/routine.h"
#include "game/services/event_service.h"
#include "game/ui/page.h"

namespace game {

// The page of the menu's event. Only the controller opens it, when tiers and pictures are there.
class EventPopup : public Page {
 public:
  FIELDS_OF(EventPopup, Page, eventContext)
  EventService::EventContext eventContext = EventService::EventContext::Primary;

  void Show() override {}
  void PreloadDownloadableContent(const EventData& event);
  engine::Routine task_ActivatePopup();
  void RefreshTopBar();
  void SetTopBarVisibility(bool visible);
  void RefreshRewardPoints();  // a code has brought some
};

}  // namespace game
