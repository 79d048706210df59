#pragma once

#include <string>

#include "game/backend/requests/service_base.h"

namespace game {

struct AppleUserInfo {
  enum class DetectionStatus { LikelyReal, Unknown, Unsupported };
  std::string userId, email, displayName, idToken, error;
  DetectionStatus userDetectionStatus = DetectionStatus::Unknown;
};

// Signing in with an Apple ID. Android has no such login, so every attempt ends at once with an error; on a
// platform that has one, its answer comes in through LoginCompletedCallback.
class AppleSignInService : public Service<AppleSignInService> {
 public:
  using UserDetectionStatus = AppleUserInfo::DetectionStatus;
  using UserInfo = AppleUserInfo;
  enum class UserCredentialState { Revoked, Authorized, NotFound };

  explicit AppleSignInService(NetworkClient& client) : Service(client) {}

  static engine::Routine Async_Login(engine::Component& host);
  static bool LoggedIn() { return loggedIn_ && !userInfo_.userId.empty(); }
  static bool IsLoginError() { return !loggedIn_ && userInfo_.userId.empty(); }
  static std::string ErrorString() { return IsLoginError() ? userInfo_.error : ""; }
  static std::string IdToken() { return LoggedIn() ? userInfo_.idToken : ""; }

  static void LoginCompletedCallback(int result, const UserInfo& info);  // 0: it failed
  static void GetCredentialStateCallback(UserCredentialState state);

 private:
  static inline UserInfo userInfo_;
  static inline bool loggedIn_ = false;
  // For a platform that answers later. Nothing reads them here.
  static inline UserCredentialState credentialState_ = UserCredentialState::Revoked;
  static inline bool callbackReceived_ = false;
};

}  // namespace game
