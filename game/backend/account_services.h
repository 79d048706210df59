#pragma once

#include <string>

#include "engine/core/ordered_map.h"
#include "engine/core/routine.h"
#include "game/backend/authentication_service.h"

// Accounts beside the device's own. The game has no login pages yet, so nobody is logged in.
namespace game {

struct ZARService {
  static inline bool LoggedIn = false;
  static inline bool RequireNewCredentials = false;  // the stored tokens have run out
  static inline bool WrongLogin = false;             // the new login was somebody else's
  static inline std::string AccessToken, RefreshToken;
  static inline engine::OrderedMap<std::string, std::string> SocialProviderIds;

  static engine::Routine Async_RefreshZAR(engine::Component&) { co_return; }
  static engine::Routine Async_RequestNewTokens(engine::Component&) { co_return; }
  static void ClearState() {
    LoggedIn = RequireNewCredentials = WrongLogin = false;
    AuthenticationService::Cookie().Clear();
  }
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
