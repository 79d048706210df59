/*
 * Keeps the parameters of the last link of the game's scheme and turns them into a menu redirect.
 * LinkActivated stores them and, once everything is loaded, orders a reload;
 * SetRedirectFromDeepLinking reads them back and picks the page by the route. A join of a player's
 * event ends in a callback, so HasPendingRequests stays up until that has run. DeepLinkListener
 * holds its own copy of a link's parameters and takes no part in the redirect.
 */
#include "game/boot/deep_linking.h"

#include "engine/text/unicode.h"
#include "game/data/data_constants.h"
#include "game/events/hosted/custom_event_link.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/services/event_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/menu_redirect.h"

namespace game {

COMPONENT(DeepLinkListener);

namespace {

using Type = MenuRedirect::Type;
using Scene = MenuRedirect::RedirectScene;

MenuRedirect::ShopFocusType ShopFocus(const std::string& name) {
  using Focus = MenuRedirect::ShopFocusType;
  static constexpr std::pair<std::string_view, Focus> names[] = {{"dailydeals", Focus::DailyDeals},
                                                                 {"fuel", Focus::Fuel},
                                                                 {"cash", Focus::Cash},
                                                                 {"gold", Focus::Gold},
                                                                 {"gear", Focus::Gear},
                                                                 {"bikeskin", Focus::BikeSkin}};
  // The name is lowered before it is compared, so the table must stay in lower case: "Fuel" finds
  // "fuel". An unknown or empty name ends as Undefined.
  for (auto [known, focus] : names)
    if (known == ToLowerCase(name)) return focus;
  return Focus::Undefined;
}

// To where the named event is shown, or to the place that the link names itself.
void RedirectToEvent(const std::string& focus, const std::string& eventId) {
  using Context = EventService::EventContext;
  // Without an id, the focus itself is read as the context. A context other than Map and Primary
  // sets no redirect.
  Context context = eventId.empty() ? EventService::ParseContext(focus)
                                    : EventService::GetEventContext(EventService::FindEventById(eventId));
  if (context == Context::Map) MenuRedirect::SetRedirect("MAP_EVENT_VIEW", Type::Page, Scene::Map, "");
  if (context == Context::Primary) MenuRedirect::SetRedirect("EVENT", Type::Page, Scene::MainMenu, "");
}

void JoinPlayersEvent() {
  // Some mail programs hand the link on with its "&" still written as "&amp;".
  const char* key = DeepLinking::HasParam(DEEP_LINK_PARAM) ? DEEP_LINK_PARAM : "amp;param";
  if (!DeepLinking::HasParam(key)) return;
  // Raised before the call, so that a callback that runs at once can still lower it.
  DeepLinkRedirectHelper::HasPendingRequests = true;
  CustomEventLink::HandleDeepLinkRedirect(DeepLinking::GetParam(key), [](bool stays) {
    // Otherwise the stored link would start the same join at the next boot.
    if (!stays) DeepLinking::Forget();
    DeepLinkRedirectHelper::HasPendingRequests = false;
  });
}

}  // namespace

void DeepLinking::Initialize() {
  // A second call must not register the listener twice.
  if (std::exchange(initialized_, true)) return;
  platform::DeepLinks::Listen(LinkActivated);
}

void DeepLinking::LinkActivated(const platform::DeepLinks::Link& link) {
  if (!link.address.starts_with(URL_SCHEME_DEEPLINK)) return;
  // Replaces the whole set, so no parameter of an earlier link survives beside the new ones.
  linkActivationCodes_ = link.query;
  if (BootState::allLoaded) Upstairs<BootCalls>().ReloadGame(true);
}

void DeepLinkListener::OnStarted() {
  platform::DeepLinks::linkActivated.Add(*this, [this](const platform::DeepLinks::Link& link) {
    query_ = link.query;
    if (query_.empty()) object().SetActive(false);
  });
}

void DeepLinkListener::OnLateFrame() {
  if (BootState::allLoaded) query_.clear();
}

void DeepLinkRedirectHelper::SetRedirectFromDeepLinking() {
  // Comes before the early return, so that a boot without a route also starts with the flag down.
  HasPendingRequests = false;
  if (!IsDeepLinkAvailable()) return;
  std::string route = GetDeepLinkRoute(), focus = DeepLinking::GetParam(DEEP_LINK_FOCUS),
              parameter = DeepLinking::GetParam(DEEP_LINK_PARAM);
  AnalyticsHit::DeeplinkRedirect(route, focus, parameter);
  // Routes are compared exactly as written, unlike the shop's focus: "shop" matches none of them.
  if (route == "SHOP") MenuRedirect::SetRedirect("SHOP", Type::Tab, ShopFocus(focus));
  if (route == "TEAMS" || route == "GEAR") MenuRedirect::SetRedirect(route, Type::Tab, Scene::MainMenu, "");
  if (route == "GARAGE") MenuRedirect::SetRedirect(route, Type::Tab, Scene::MainMenu, parameter);
  if (route == ROUTE_PLAYERS_EVENT) JoinPlayersEvent();
  if (route == "EVENT") RedirectToEvent(focus, parameter);
}

}  // namespace game
