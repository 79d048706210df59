#pragma once

#include <string>

#include "engine/core/routine.h"
#include "game/backend/cookie.h"
#include "game/backend/requests/service_base.h"
#include "game/data/player/registration.h"

namespace game {

// The device's session at the game server: registers a new device, and opens each start with a fresh access
// token. When the server doesn't know the device any more, the player chooses between trying again and
// starting anew.
class AuthenticationService : public Service<AuthenticationService> {
 public:
  using LoginMethod = game::LoginMethod;
  static inline bool Authenticated = false;  // every game request may be sent
  // The server is not the game's own one. Each such server has a login of its own, so that a visit neither
  // shows it the player's tokens nor replaces them.
  static inline bool visiting = false;

  explicit AuthenticationService(NetworkClient& client) : Service(client) {}

  static void InitConnectivity();  // a fresh transport
  // The game reloads: what still fails of the old session concerns nobody.
  static void LeaveSession();
  static engine::Routine Async_Authenticate(engine::Component& host, bool isTester);
  // Link the player to a brand account, or move the link to another one. The game reloads afterwards.
  // `mayBeUnknown`: a server that doesn't know this device changes nothing.
  static engine::Routine Async_Connect(engine::Component& host, std::string zarUserId,
                                       std::string zarTokenBase64, LoginMethod loginMethod,
                                       bool mayBeUnknown = false);
  static engine::Routine Async_Migrate(engine::Component& host, std::string originalNetworkAccountId,
                                       std::string newNetworkAccountId, std::string zarTokenBase64,
                                       LoginMethod loginMethod);

  static class Cookie& Cookie();
  static Registration::RegisterParameterData RegistrationData() { return {NetworkClient::DeviceId()}; }
  static void ShowUnsupportedClientError();

 private:
  static engine::Routine task_RegisterDevice(engine::Component& host, bool isTester);
  static engine::Routine task_AccessCreate(engine::Component& host, std::string permanentToken, bool isTester,
                                           bool mayBeUnknown);
  static engine::Routine task_RenewDevice(engine::Component& host, bool mayBeUnknown);
  static engine::Routine task_FindKnownLogin(engine::Component& host);
  [[noreturn]] static void RefuseLogin();
  static Request SendRefresh(const class Cookie& login, bool mayBeUnknown);
  static engine::Routine task_CheckBrandLogin(engine::Component& host);  // shows what is wrong with it
  static engine::Routine task_Link(engine::Component& host, std::string path, std::string body,
                                   std::string zarTokenBase64, LoginMethod loginMethod, bool mayBeUnknown);
  static std::string TokenOf(const Request& request, long code);  // as AnswerOf

  class Cookie cookie_;
};

}  // namespace game
