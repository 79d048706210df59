/*
 * Runs the page for hosted events: opening it prepares the join and create views, then turns to
 * the events tab, where the create view's callback also leads.
 */
#include "game/events/hosted/map_custom_events_view.h"

#include "engine/ui/tap_guard.h"
#include "game/services/custom_events_service.h"

namespace game {

COMPONENT(MapCustomEventsView);

void MapCustomEventsView::Open(std::function<void()> closeCallback) {
  closeCallback_ = std::move(closeCallback);
  Show();
  joinTab->object().SetActive(CustomEventsService::IsCustomEventsSearchEnabled());
  joinView->Initialize();
  createView->Initialize([this] { eventsTab->Set(true); });
  // Chosen before RefreshEvents, which skips a list that isn't active.
  eventsTab->Set(true);
  RefreshEvents();
}

void MapCustomEventsView::RefreshEvents() {
  if (eventsView->object().IsActive()) eventsView->Initialize();
}

// The form's own button, with its price, comes up where this one stands.
void MapCustomEventsView::OnClick_Host() {
  createTab->Set(true);
  TapGuard::Raise(createView->object());
}

void MapCustomEventsView::Hide() {
  Page::Hide();
  // Emptied before it runs, so hiding twice can't call it twice.
  if (auto closed = std::exchange(closeCallback_, {})) closed();
}

}  // namespace game
