#pragma once

#include <functional>
#include <string>

#include "game/backend/requests/service_base.h"
#include "platform/social/social_login.h"

namespace game {

// The login with Facebook. Its client starts once the player has allowed extra features. The token goes to
// the service for brand accounts, which logs the player in with it.
class FacebookService : public Service<FacebookService> {
 public:
  static constexpr const char* Locale = "en_US";

  explicit FacebookService(NetworkClient& client);

  static void Reload(std::function<void()> onComplete = {});  // after a change of consent
  // Read the outcome afterwards. Without consent it ends at once, as cancelled.
  static engine::Routine Async_Login(engine::Component& host);
  static void LogOut();

  static bool Initialized() { return initialized_; }
  static bool LoggedIn() { return initialized_ && result_ && !result_->cancelled && !LoginFailed(); }
  static bool LoginCanceled() { return result_ && result_->cancelled; }
  static bool LoginFailed() { return result_ && !result_->error.empty(); }
  static std::string LoginErrorText() { return LoginFailed() ? result_->error : ""; }
  static std::string UserId() { return LoggedIn() ? result_->userId : ""; }
  static std::string AccessToken() { return LoggedIn() ? result_->accessToken : ""; }

 private:
  engine::Routine task_Initialize(std::function<void()> onComplete);

  static inline bool initialized_ = false;
  // Of the last login; none while one runs.
  static inline std::optional<platform::SocialLogin::Result> result_;
  engine::Routine initialization_;
};

}  // namespace game
