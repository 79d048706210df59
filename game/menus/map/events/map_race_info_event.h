#pragma once

#include <optional>

#include "game/events/timed/page/event_popup_tabs.h"
#include "game/menus/map/map_panel.h"

namespace game {

// The map's event, in the tabs that the event of the main menu has too.
class MapRaceInfoEvent : public MapPanel {
 public:
  FIELDS_OF(MapRaceInfoEvent, MapPanel, titleText, tabs, infoButton)
  ACTIONS_OF(MapPanel, OnClick_Info)
  Ref<Text> titleText;
  Ref<EventPopupTabs> tabs;
  Ref<Object> infoButton;  // a host explains his event himself

  // `hosted` is shown in place of the map's own event.
  void Initialize(const EventData* hosted, std::function<void()> closed);
  void OnClick_Info();
};

}  // namespace game
