#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/selectable.h"

namespace platform {

// The login of a social network, which asks the player in a window of its own. Here a card stands in for it,
// on which he chooses the answer. The user is known by a secret that stays on this device.
class SocialLogin {
 public:
  struct Result {
    bool cancelled = false;
    std::string error;                // "" unless it failed
    std::string accessToken, userId;  // "" unless he is logged in
  };

  static void Initialize();
  static bool HasUser();
  static void LogIn(const std::vector<std::string>& permissions, std::function<void(const Result&)> answered);
  static void LogOut();
};

class SocialLoginCard : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(SocialLoginCard, errorText)
  ACTIONS(OnClick_Accept, OnClick_Cancel, OnClick_Fail)
  std::string errorText;  // key of the reason that a failure gives

  std::function<void(const SocialLogin::Result&)> answered;
  void OnClick_Accept();
  void OnClick_Cancel() { Answer({.cancelled = true}); }
  void OnClick_Fail();
  void OnFrame() override;

 private:
  void Answer(const SocialLogin::Result& result);
};

}  // namespace platform
