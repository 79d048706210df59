#pragma once

#include "game/events/timed/page/event_competition_tab_view.h"
#include "game/menus/map/events/map_event_bars.h"
#include "game/menus/map/events/map_event_missions.h"

namespace game {

// The race of the map's event: all its phases side by side, and below them what the chosen one asks for and
// has brought.
class EventCompetitionTabViewMap : public EventCompetitionTabView {
 public:
  FIELDS_OF(EventCompetitionTabViewMap, EventCompetitionTabView, headerBar, bottomBar, missionView,
            eventPopupTabs)
  Ref<MapEventHeaderBar> headerBar;
  Ref<MapEventBottomBar> bottomBar;
  Ref<MapEventMissionView> missionView;
  Ref<EventPopupTabs> eventPopupTabs;
  bool PredelayBottomBarAnimation = false;  // once, while the panel itself still comes up

  void OnViewActivated() override;
  void OnViewClosed() override;
  void SetTimes(const PlayerEventData& record, const EventPhase* phase) override;
  void SetRanks(const PlayerEventData& record) override;
  void SetStars(const PlayerEventData& record) override;

  void ChoosePhase(const EventPhase& phase);

 protected:
  void InitializeRaceButton(const PlayerEventData& record) override;

 private:
  engine::Routine task_ShowBottomBar(float delay);
  void SetWidgetTimes(const EventPhase* phase);
  void SetBikeWidget(const EventPhase* phase);
  bool IsCurrent(const EventPhase* phase) const;
};

}  // namespace game
