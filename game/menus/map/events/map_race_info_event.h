#pragma once

#include <optional>

#include "game/events/timed/page/event_popup_tabs.h"
#include "game/menus/map/map_race_info.h"

namespace game {

// The map's event, in the tabs that the event of the main menu has too.
class MapRaceInfoEvent : public MapRaceInfoBase {
 public:
  FIELDS_OF(MapRaceInfoEvent, MapRaceInfoBase, tabs)
  engine::Ref<EventPopupTabs> tabs;

  // Shown in place of the map's own event: a hosted one.
  void SetEventDataOverride(std::optional<EventData> eventData) { override_ = std::move(eventData); }
  void Initialize(std::string raceId, bool locked, std::function<void()> closeCallback) override;

 private:
  std::optional<EventData> override_;
};

}  // namespace game
