#pragma once

#include <functional>
#include <string>

#include "engine/core/routine.h"
#include "game/backend/cookie.h"
#include "game/backend/service_base.h"

namespace game {

// The device's session at the game server: registers a new device, and opens each start with a fresh access
// token.
class AuthenticationService : public Service<AuthenticationService> {
 public:
  using LoginMethod = game::LoginMethod;
  static inline bool Authenticated = false;  // every game request may be sent

  explicit AuthenticationService(NetworkClient& client) : Service(client) {}

  static void InitConnectivity();  // a fresh transport
  // The game reloads: what still fails of the old session concerns nobody.
  static void LeaveSession();
  static engine::Routine Async_Authenticate(engine::Component& host, bool isTester);
  // Links the player to a brand account, or moves the link to another one. The game reloads afterwards.
  struct BrandLogin {
    std::string userId, accessToken, refreshToken, idToken;
    LoginMethod method = LoginMethod::None;
  };
  static engine::Routine Async_Connect(engine::Component& host, std::string gameId, BrandLogin login);
  static engine::Routine Async_Migrate(engine::Component& host, std::string originalNetworkAccountId,
                                       BrandLogin login);
  static class Cookie& Cookie();

  // Checks the brand login before the session is opened, and shows what is wrong with it. Its service sets
  // this.
  static inline std::function<engine::Routine(engine::Component& host, std::shared_ptr<bool> loggedIn)>
      checkBrandLogin;

 private:
  static engine::Routine task_RegisterDevice(engine::Component& host, bool isTester);
  static engine::Routine task_RenewDevice(engine::Component& host);
  static engine::Routine task_Link(engine::Component& host, std::string path, std::string body,
                                   BrandLogin login);
  static std::string ReadToken(const RequestEntry& request, long code);  // "" after a report
  static void ShowUnsupportedClientError();

  class Cookie cookie_;
  bool registered_ = false;    // during the authentication that runs
  bool tokenRefused_ = false;  // the server doesn't know the device
};

}  // namespace game
