#pragma once

#include <stdexcept>

namespace game {

// The system's own question whether advertisers may follow the player. This platform doesn't ask it.
struct IdfaConsentHandler {
  enum AuthorizationStatus { Undefined = -1, NotDetermined, Restricted, Denied, Authorized };

  static constexpr bool ATTFeatureEligible = false;
  static inline int Status = Undefined;

  // Nothing calls these.
  static void ShowIdfaConsentPrompt() { throw Unsupported(); }
  static AuthorizationStatus GetIdfaConsentStatus() { throw Unsupported(); }
  static void OnIFDAConsentChanged(int statusInt) { Status = statusInt; }

 private:
  static std::logic_error Unsupported() { return std::logic_error("IFDA consent is supported only on iOS!"); }
};

}  // namespace game
