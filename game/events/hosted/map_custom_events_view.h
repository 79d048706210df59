#pragma once

#include <functional>

#include "engine/ui/toggle.h"
#include "game/events/hosted/custom_event_create_view.h"
#include "game/events/hosted/custom_event_join_view.h"
#include "game/events/hosted/custom_event_list_view.h"
#include "game/ui/page.h"

namespace game {

// "CUSTOM_EVENTS": what the map's badge for hosted events opens. Three tabs: join one, host one, and those
// that the player is in.
class MapCustomEventsView : public Page {
 public:
  FIELDS_OF(MapCustomEventsView, Page, joinTab, createTab, eventsTab, joinView, createView, eventsView)
  ACTIONS_OF(Page, OnClick_Host)
  Ref<Toggle> joinTab, createTab, eventsTab;
  Ref<CustomEventJoinViewMap> joinView;
  Ref<CustomEventCreateViewMap> createView;
  Ref<CustomEventEventsViewMap> eventsView;

  void Open(std::function<void()> closeCallback);
  void RefreshEvents();
  void OnClick_Host();
  void Hide() override;

 private:
  std::function<void()> closeCallback_;
};

}  // namespace game
