#pragma once

#include <string>

#include "engine/core/ordered_map.h"

// Accounts beside the device's own. The game has no login pages yet, so nobody is logged in.
namespace game {

struct ZARService {
  static inline bool LoggedIn = false;
  static inline engine::OrderedMap<std::string, std::string> SocialProviderIds;
};

struct FacebookService {
  static inline bool LoggedIn = false;
  static void Reload() {}
  static void LogOut() { LoggedIn = false; }
};

// Moves a player from a social login to the brand account.
struct FacebookToKelvoraFlow {
  bool IsFlowCompleted = false;
  void Begin() { IsFlowCompleted = true; }
};

}  // namespace game
