#pragma once

#include <string>
#include <string_view>

namespace game {

// Links of the game's own scheme, "vantoravale://open?route=SHOP&focus=gold". The last one decides where a
// boot ends; one that arrives in the running game boots it anew.
class DeepLinking {
 public:
  static void Initialize();
  static bool HasLinkActivationCodes();
  static std::string GetParam(std::string_view key);  // "" when absent
  static bool HasParam(std::string_view key);
};

// Turns the last link into the page where the menu opens.
class DeepLinkRedirectHelper {
 public:
  static bool IsDeepLinkAvailable() { return DeepLinking::HasParam("route"); }
  static void SetRedirectFromDeepLinking();
  // A join of a player's event by link is still on its way.
  static inline bool HasPendingRequests = false;
};

}  // namespace game
