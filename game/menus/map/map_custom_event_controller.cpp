/*
 * Puts the custom events badge on the map while that feature is enabled, and opens the events page
 * when it is touched. A redirect to the events touches the new badge by itself, so both ways lead
 * through the badge.
 */
#include "game/menus/map/map_custom_event_controller.h"

#include "engine/input/screen.h"
#include "game/events/hosted/map_custom_events_view.h"
#include "game/menus/map/map_view.h"
#include "game/services/custom_events_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(MapBadgeCustomEvents);
COMPONENT(MapCustomEventController);

void MapCustomEventController::CreateBadges() {
  if (!CustomEventsService::IsCustomEventsEnabled()) return;
  auto* badge =
      MapView::CreateBadge<MapBadgeBase>(BadgeType::CustomEvents, MapView::GetMapPoint("CUSTOM_EVENT"));
  // The page that opens looks which event the redirect names.
  if (badge && MenuRedirect::HasRedirectWithId("CUSTOM_EVENT_REDIRECT")) badge->Touch();
}

std::optional<float> MapCustomEventController::Open(MapBadgeBase&, std::function<void()> closed) {
  if (auto* page = PagesStack::Find<MapCustomEventsView>("CUSTOM_EVENTS")) page->Open(std::move(closed));
  AnalyticsHit::EnterCustomEventsInMap();
  // No duration is given, so the time for which other badges take no touch stays as it was.
  return {};
}

}  // namespace game
