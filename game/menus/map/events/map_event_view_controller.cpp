#include "game/menus/map/events/map_event_view_controller.h"

#include "game/data/goals/event_rules.h"
#include "game/events/timed/event_controller.h"
#include "game/foundation/flags.h"
#include "game/menus/map/map_view.h"

namespace game {

COMPONENT(MapEventViewController);

using State = EventService::State;

namespace {

const EventData* MapEvent() {
  return EventService::HasEvent() ? EventService::GetEvent(EventService::EventContext::Map) : nullptr;
}

// Null also for an event that is over and that the player hasn't joined.
const EventData* EventWithBadge() {
  const EventData* event = MapEvent();
  if (!event || event->phases.empty()) return nullptr;
  const bool missed =
      EventService::GetEventState(event) == State::EventNotRegistered && event->LastEventPhase()->HasEnded();
  return missed ? nullptr : event;
}

// The flag may also mean the menu's event. It means this one when the player has ridden in a phase of it that
// is over.
bool PhaseHasEnded(const EventData& event) {
  const PlayerEventData record = PlayersPartIn(event);
  const PlayerEventData::Phase* ridden = record.LatestRegisteredPhase();
  const EventPhase* phase = ridden && ridden->HasResult() ? event.FindPhase(ridden->id) : nullptr;
  return Flags::IsFlagEnabled(Flags::EventPhaseEnded) && phase && phase->HasEnded();
}

}  // namespace

void MapEventViewController::CreateBadges() {
  if (!EventWithBadge() && EventService::HasEvent()) task_FetchAndCreate();
  CreateEvent();
}

// The one that the game knew has ended: the server has the next.
Routine MapEventViewController::task_FetchAndCreate() {
  co_await EventService::Async_GetEventData(*this);
  CreateEvent();
}

void MapEventViewController::CreateEvent() {
  const EventData* known = EventWithBadge();
  if (!known || eventMapBadge_) return;
  const EventData event = *known;
  eventMapBadge_ = MapView::CreateBadge<MapBadgeEvent>(BadgeType::GlobalEvent,
                                                       MapView::GetMapPoint(MapBadgeEvent::DEPLOYMENT_POINT));
  if (eventMapBadge_) eventMapBadge_->SetContent(event);
  EventController::OnMenuLoaded(&event);
}

std::optional<float> MapEventViewController::Open(MapBadgeBase&, std::function<void()>) {
  const EventData* known = MapEvent();
  if (!known) {
    MapController::DeselectMapBadges();
    return {};
  }
  const EventData event = *known;
  if (PhaseHasEnded(event)) {
    EventController::ShowPhaseCompletePopup(event);
  } else {
    EventController::OpenEventView(event);
  }
  if (!eventInfo->Visible()) {  // it can be touched again, whatever becomes of the popup
    MapController::DeselectMapBadges();
    return {};
  }
  constexpr float kOpenSeconds = 0.24f;
  return kOpenSeconds;
}

void MapEventViewController::OpenView(const EventData* hosted) {
  if (!instance_) return;
  instance_->eventInfo->Initialize(hosted, [] {
    if (instance_) instance_->OnPanelClosed();
  });
  if (instance_->eventMapBadge_ && !hosted) {
    MapView::OnBadgeSelected();
    instance_->eventMapBadge_->ToggleSelectedVisuals(true);
  }
  Flags::SetLocalFlag(Flags::EventPhaseEnded, false);
}

// The badge shows what the player holds, which the panel may have changed.
void MapEventViewController::OnPanelClosed() {
  MapController::DeselectMapBadges();
  const EventData* event = MapEvent();
  if (eventMapBadge_ && event) eventMapBadge_->SetContent(EventData(*event));
}

void MapEventViewController::RedirectToEvent() {
  if (instance_ && instance_->eventMapBadge_) instance_->eventMapBadge_->Touch();
}

bool MapEventViewController::PanelIsOpen() { return instance_ && instance_->eventInfo->Visible(); }

bool MapEventViewController::HideOpenPanel() {
  const bool open = PanelIsOpen();
  if (open) instance_->eventInfo->Hide();
  return open;
}

void MapEventViewController::ClosePanels() { HideOpenPanel(); }

std::optional<Vec2> MapEventViewController::FocusPoint(BadgeType) const { return eventInfo->FocusPoint(); }

}  // namespace game
