/*
 * Keeps the outcome of an Apple login in static fields: an attempt stores a fixed error at once,
 * while a platform's callback stores the user, or just the error text after a failure.
 */
#include "game/backend/logins/apple_sign_in_service.h"

namespace game {

SERVICE(4, AppleSignInService);

Routine AppleSignInService::Async_Login(RunsOn) {
  loggedIn_ = false;
  userInfo_ = {.error = "NOT SUPPORTED"};
  co_return;
}

void AppleSignInService::LoginCompletedCallback(int result, const UserInfo& info) {
  loggedIn_ = result != 0;
  userInfo_ = loggedIn_ ? info : UserInfo{.error = info.error};
  if (loggedIn_) userInfo_.error.clear();
  callbackReceived_ = true;
}

void AppleSignInService::GetCredentialStateCallback(UserCredentialState state) {
  credentialState_ = state;
  callbackReceived_ = true;
}

}  // namespace game
