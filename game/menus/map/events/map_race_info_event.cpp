#include "game/menus/map/events/map_race_info_event.h"

#include "game/menus/map/events/event_competition_tab_view_map.h"
#include "game/services/event_service.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(MapRaceInfoEvent);

void MapRaceInfoEvent::Initialize(std::string raceId, bool locked, std::function<void()> closeCallback) {
  const EventData* event = override_ ? &*override_ : EventService::GetEvent(EventService::EventContext::Map);
  if (event && event->uiDefinition) highlightColorString = event->uiDefinition->EventIconColorString();
  MapRaceInfoBase::Initialize(std::move(raceId), locked, std::move(closeCallback));
  if (!event) return Hide();
  if (content) content->SetActive(true);
  if (infoButton) infoButton->SetActive(!override_ && event->uiDefinition);
  SetText(titleText, event->uiDefinition ? event->uiDefinition->LocalizedName() : event->id);
  if (auto* competition = tabs->CompetitionView<EventCompetitionTabViewMap>()) {
    competition->eventData = *event;
    competition->PredelayBottomBarAnimation = true;
  }
  tabs->OnClick_ActivateCompetition();
}

void MapRaceInfoEvent::OnClick_Info() {
  if (Page* page = PagesStack::Find("EVENT_INFO")) page->Show();
}

}  // namespace game
