/*
 * Opens the map's panel for a hosted event or, without one, for the event that the service has for
 * the map. Initialize opens the panel in the event's colour, sets its title and then hands the
 * event to the competition tab.
 */
#include "game/menus/map/events/map_race_info_event.h"

#include "game/data/goals/event_rules.h"
#include "game/menus/map/events/event_competition_tab_view_map.h"
#include "game/services/event_service.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(MapRaceInfoEvent);

void MapRaceInfoEvent::Initialize(const EventData* hosted, std::function<void()> closed) {
  const EventData* known = hosted ? hosted : EventService::GetEvent(EventService::EventContext::Map);
  const EventData event = known ? *known : EventData();
  const EventUIDefinitionData& look = LookOf(event);
  Open(UIBank::FindColor(look.EventIconColorString()), std::move(closed));
  // Without an event the panel has been opened with an empty one and is hidden again before any
  // content is set.
  if (!known) return Hide();
  content->SetActive(true);
  infoButton->SetActive(!hosted && event.uiDefinition);
  titleText->text = event.uiDefinition ? look.LocalizedName() : event.id;
  auto& competition = *tabs->CompetitionView<EventCompetitionTabViewMap>();
  // The tab gets its event and the delay flag before it is activated, so that both are there when
  // it builds itself.
  competition.eventData = event;
  competition.PredelayBottomBarAnimation = true;
  tabs->OnClick_ActivateCompetition();
}

void MapRaceInfoEvent::OnClick_Info() {
  if (Page* page = PagesStack::Find("EVENT_INFO")) page->Show();
}

}  // namespace game
