#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

struct EventData;

// What events ask of the world map, where one of them has its badge. Without a map nothing happens.
// MapEventAnswers answers, in menus/map/events/map_event_view_controller.h.
struct MapEventCalls {
  virtual ~MapEventCalls() = default;
  // As if the badge had been touched.
  virtual void RedirectToEvent() {}
  // The panel of the map's event, or of the hosted one that is given. So far none is: those have a page.
  virtual void OpenView(const EventData* /*hosted*/) {}
  virtual void DeselectBadges() {}
  // Whether there was one.
  virtual bool HideOpenPanel() { return false; }
};

}  // namespace game
