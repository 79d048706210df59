/*
 * Starts the Facebook client once consent is given and keeps the last login's result in a static
 * field, which Async_Login clears and then waits for the client's callback to fill.
 */
#include "game/backend/logins/facebook_service.h"

#include "game/telemetry/consents.h"

namespace game {

SERVICE(10, FacebookService);

using platform::SocialLogin;

FacebookService::FacebookService(NetworkClient& client) : Service(client) { Reload(); }

void FacebookService::Reload(std::function<void()> onComplete) {
  if (!Instance()) return;
  // An initialization that still waits is stopped first, so that it doesn't run beside the new
  // one.
  Instance()->initialization_.Stop();
  Instance()->initialization_ = Instance()->task_Initialize(std::move(onComplete));
}

Routine FacebookService::task_Initialize(std::function<void()> onComplete) {
  co_await NextFrame();
  co_await Until(Consents::FacebookEnabled);
  SocialLogin::Initialize();
  initialized_ = true;
  if (onComplete) onComplete();
}

Routine FacebookService::Async_Login(RunsOn) {
  result_.reset();
  // Initialization waits for the same consent, so without this exit the wait for Initialized below
  // might not end.
  if (!Consents::FacebookEnabled()) {
    result_ = {.cancelled = true};
    co_return;
  }
  co_await Until(Initialized);
  if (SocialLogin::HasUser()) LogOut();
  SocialLogin::LogIn({"public_profile", "email"},
                     [](const SocialLogin::Result& result) { result_ = result; });
  auto answered = [] { return result_.has_value(); };
  co_await Until(answered);
}

void FacebookService::LogOut() {
  if (!initialized_) return;
  SocialLogin::LogOut();
  result_.reset();
}

}  // namespace game
