#pragma once

#include <string>
#include <string_view>

#include "engine/core/only.h"
#include "game/data/data_constants.h"
#include "platform/deep_links.h"

namespace game {

// Links of the game's own scheme, "vantoravale://open?route=GARAGE". The last one decides where a
// boot ends; one that arrives in the running game boots it anew.
class DeepLinking {
 public:
  static void Initialize();
  static void LinkActivated(const platform::DeepLinks::Link& link);
  static void Forget() { linkActivationCodes_.clear(); }                          // it leads nowhere any more
  static bool HasLinkActivationCodes() { return !linkActivationCodes_.empty(); }  // nothing calls it
  static std::string GetParam(std::string_view key) { return linkActivationCodes_.Get(key); }  // "": absent
  static bool HasParam(std::string_view key) { return linkActivationCodes_.Contains(key); }

 private:
  static inline bool initialized_ = false;
  // Kept for the process: every later boot ends at the same place.
  static inline engine::OrderedMap<std::string, std::string> linkActivationCodes_;
};

// Holds the parameters of a link of any scheme while the game boots. It leads nowhere, and a link without
// parameters switches its object off.
class DeepLinkListener : public Only<DeepLinkListener> {
 public:
  FIELDS(DeepLinkListener)
  static DeepLinkListener* Instance() { return instance_.Get(); }
  const OrderedMap<std::string, std::string>& Query() const { return query_; }

  void OnStarted() override;
  void OnLateFrame() override;

 private:
  OrderedMap<std::string, std::string> query_;
};

// Turns the last link into the page where the menu opens.
class DeepLinkRedirectHelper {
 public:
  static std::string GetDeepLinkRoute() { return DeepLinking::GetParam(DEEP_LINK_ROUTE); }
  static bool IsDeepLinkAvailable() { return DeepLinking::HasParam(DEEP_LINK_ROUTE); }
  static void SetRedirectFromDeepLinking();
  // A join of a player's event by link is still on its way.
  static inline bool HasPendingRequests = false;
};

}  // namespace game
