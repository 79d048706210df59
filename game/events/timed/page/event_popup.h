#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "game/events/timed/event_web_images.h"
#include "game/events/timed/page/event_popup_tabs.h"
#include "game/events/timed/page/event_top_bar.h"
#include "game/events/timed/promos/event_promo_view.h"
#include "game/services/event_service.h"
#include "game/ui/page.h"

namespace game {

// The page of the menu's event. Only the controller opens it, when tiers and pictures are there.
class EventPopup : public Page {
 public:
  FIELDS_OF(EventPopup, Page, eventContext, eventTopBar, eventPopupTabs)
  ACTIONS_OF(Page, OnClick_CompetitionInfo)
  EventService::EventContext eventContext = EventService::EventContext::Primary;
  Ref<EventTopBar> eventTopBar;
  Ref<EventPopupTabs> eventPopupTabs;

  void Show() override {}
  void PreloadDownloadableContent(const EventData& event);
  engine::Routine task_ActivatePopup();
  void RefreshTopBar();
  void SetTopBarVisibility(bool visible) { eventTopBar->SetVisibility(visible); }  // nothing calls it
  void RefreshRewardPoints();                                                      // a code has brought some
  void OnClick_CompetitionInfo();

 private:
  engine::Routine task_RefreshContent();
  std::vector<IEventWebImageCollection*> WebImageCollections() const;
};

// Shows the announcement of the event once more.
class EventLandingPopup : public Page {
 public:
  FIELDS_OF(EventLandingPopup, Page, promoView)
  Ref<EventPromoView> promoView;
  void Show() override;
};

}  // namespace game
