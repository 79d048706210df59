#include "game/boot/deep_linking.h"

#include "game/foundation/boot_state.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/menu_redirect.h"
#include "platform/deep_links.h"

namespace game {

namespace {

bool listening = false;
// Kept for the process: every later boot ends at the same place.
engine::OrderedMap<std::string, std::string> codes;

void LinkActivated(const platform::DeepLinks::Link& link) {
  if (!link.address.starts_with("vantoravale")) return;
  codes = link.query;
  if (BootState::allLoaded) BootState::reloadGame(true);
}

MenuRedirect::ShopFocusType ShopFocus(const std::string& name) {
  using Focus = MenuRedirect::ShopFocusType;
  static constexpr std::pair<std::string_view, Focus> names[] = {{"dailydeals", Focus::DailyDeals},
                                                                 {"fuel", Focus::Fuel},
                                                                 {"cash", Focus::Cash},
                                                                 {"gold", Focus::Gold},
                                                                 {"gear", Focus::Gear},
                                                                 {"bikeskin", Focus::BikeSkin}};
  std::string lower = name;
  for (char& letter : lower) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  for (auto [known, focus] : names)
    if (known == lower) return focus;
  return Focus::Undefined;
}

}  // namespace

void DeepLinking::Initialize() {
  if (listening) return;
  listening = true;
  platform::DeepLinks::Listen(LinkActivated);
}

bool DeepLinking::HasLinkActivationCodes() { return !codes.empty(); }
std::string DeepLinking::GetParam(std::string_view key) { return codes.Get(key); }
bool DeepLinking::HasParam(std::string_view key) { return codes.Contains(key); }

void DeepLinkRedirectHelper::SetRedirectFromDeepLinking() {
  HasPendingRequests = false;
  if (!IsDeepLinkAvailable()) return;
  std::string route = DeepLinking::GetParam("route"), focus = DeepLinking::GetParam("focus"),
              parameter = DeepLinking::GetParam("param");
  AnalyticsHit::DeeplinkRedirect(route, focus, parameter);
  using Type = MenuRedirect::Type;
  using Scene = MenuRedirect::RedirectScene;
  if (route == "SHOP") MenuRedirect::SetRedirect("SHOP", Type::Tab, ShopFocus(focus));
  if (route == "TEAMS" || route == "GEAR") MenuRedirect::SetRedirect(route, Type::Tab, Scene::MainMenu, "");
  if (route == "GARAGE") MenuRedirect::SetRedirect(route, Type::Tab, Scene::MainMenu, parameter);
  // Events and joins by code come with their services.
}

}  // namespace game
