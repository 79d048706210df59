#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "engine/core/ordered_map.h"
#include "engine/core/routine.h"

// Events go straight into the data folder's log, and nowhere else: there is no outside service to start, no
// buffer to send, and no remote variable.
namespace game {

struct AnalyticsService {
  static void SetIdentifiers() {}
  static void InitSDKs() {}
  static engine::Routine Async_StartAnalyticsTracking(engine::Component&) { co_return; }
  static engine::Routine Async_StartSendingBufferedEvents(engine::Component&) { co_return; }

  static inline bool AreVariablesReady = false;
  // A variable as the game is shipped with it.
  template <class T = engine::OrderedMap<std::string, std::string>>
  static T GetVariable([[maybe_unused]] std::string_view name) {
    if constexpr (std::is_arithmetic_v<T>) return name == "PVP_RACES_BEFORE_REP_FTUE" ? 1 : 0;
    return {};
  }

  static void UpdatePlayerReputationsAttributes() {}
};

struct SKAdNetworkHelper {
  static void CheckReputation(int /*reputation*/) {}
};

struct AnalyticsCache {
  static void LoadDatafiles() {}
};

struct SessionHelper {
  static void StartSession() {}
};

}  // namespace game
