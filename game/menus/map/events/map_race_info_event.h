#pragma once

#include <optional>

#include "game/events/timed/page/event_popup_tabs.h"
#include "game/menus/map/map_race_info.h"

namespace game {

// The map's event, in the tabs that the event of the main menu has too.
class MapRaceInfoEvent : public MapRaceInfoBase {
 public:
  FIELDS_OF(MapRaceInfoEvent, MapRaceInfoBase, tabs, infoButton)
  ACTIONS_OF(MapRaceInfoBase, OnClick_Info)
  engine::Ref<EventPopupTabs> tabs;
  engine::Ref<engine::Object> infoButton;  // a host explains his event himself

  // Shown in place of the map's own event: a hosted one.
  void SetEventDataOverride(std::optional<EventData> eventData) { override_ = std::move(eventData); }
  void Initialize(std::string raceId, bool locked, std::function<void()> closeCallback) override;
  void OnClick_Info();

 private:
  std::optional<EventData> override_;
};

}  // namespace game
