/*
 * Passes the call for the Facebook consent popup from the SocialCalls interface on to ZARView.
 */
#pragma once

#include "game/backend/logins/social_calls.h"
#include "game/social/settings/accounts/zar_view.h"

namespace game {

struct SocialAnswers : SocialCalls {
  void ShowFacebookConsentPopup(bool forceReload) override { ZARView::ShowFacebookConsentPopup(forceReload); }
};

}  // namespace game
