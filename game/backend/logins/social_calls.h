#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

// What the session asks of the login's screens.
// SocialAnswers answers, in social/social_answers.h.
struct SocialCalls {
  virtual ~SocialCalls() = default;
  virtual void ShowFacebookConsentPopup(bool /*forceReload*/) {}
};

}  // namespace game
