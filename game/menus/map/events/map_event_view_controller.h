#pragma once

#include "engine/core/only.h"
#include "game/events/timed/map_event_calls.h"
#include "game/menus/map/events/map_badge_event.h"
#include "game/menus/map/events/map_race_info_event.h"
#include "game/menus/map/map_controller.h"

namespace game {

// Puts the event that the server shows on the map there, and opens its panel.
class MapEventViewController : public Only<MapEventViewController>, public MapBadgeOwner {
 public:
  FIELDS(MapEventViewController, eventInfo)
  Ref<MapRaceInfoEvent> eventInfo;

  static void RedirectToEvent();                  // as if its badge had been touched
  static void OpenView(const EventData* hosted);  // none: the map's own event
  static bool PanelIsOpen();
  static bool HideOpenPanel();

  bool Owns(BadgeType type) const override { return type == BadgeType::GlobalEvent; }
  void CreateBadges() override;
  std::optional<float> Open(MapBadgeBase& badge, std::function<void()> closed) override;
  void ClosePanels() override;
  std::optional<engine::Vec2> FocusPoint(BadgeType type) const override;

 private:
  void CreateEvent();
  engine::Routine task_FetchAndCreate();
  void OnPanelClosed();

  Ref<MapBadgeEvent> eventMapBadge_;
};

struct MapEventAnswers : MapEventCalls {
  void RedirectToEvent() override { MapEventViewController::RedirectToEvent(); }
  void OpenView(const EventData* hosted) override { MapEventViewController::OpenView(hosted); }
  void DeselectBadges() override {
    if (!MapEventViewController::PanelIsOpen()) MapController::DeselectMapBadges();
  }
  bool HideOpenPanel() override { return MapEventViewController::HideOpenPanel(); }
};

}  // namespace game
