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

void MapBadgeCustomEvents::OnClick_Impl() {
  ShowMarker(false);
  MapController::OnMapBadgeSelected(*this);
}

void MapCustomEventController::CreateBadges() {
  if (!CustomEventsService::IsCustomEventsEnabled()) return;
  MapBadgeBase* badge = MapView::CreateBadge(BadgeType::CustomEvents, MapView::GetMapPoint("CUSTOM_EVENT"));
  if (badge && MenuRedirect::HasRedirectWithId("CUSTOM_EVENT_REDIRECT")) task_FollowRedirect(badge);
}

Routine MapCustomEventController::task_FollowRedirect(Ref<MapBadgeBase> badge) {
  co_await NextFrame();
  if (badge) badge->OnClick();
}

std::optional<float> MapCustomEventController::Open(MapBadgeBase&, std::function<void()> closed) {
  if (auto* page = PagesStack::Find<MapCustomEventsView>("CUSTOM_EVENTS")) page->Open(std::move(closed));
  AnalyticsHit::EnterCustomEventsInMap();
  return {};
}

}  // namespace game
