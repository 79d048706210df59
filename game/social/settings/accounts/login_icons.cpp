/*
 * Shows the icon that fits a login method, and picks the Apple button's picture by language once
 * the boot has loaded everything.
 */
#include "game/social/settings/accounts/login_icons.h"

#include <algorithm>

#include "game/foundation/boot_state.h"
#include "game/foundation/settings.h"

namespace game {

COMPONENT(LoginIconSwitcher);
COMPONENT(LoginButtonApple);

void LoginIconSwitcher::SetLoginIcon(LoginMethod method) {
  // No login at all shares this icon with the brand account.
  kvIcon->SetActive(method == LoginMethod::None || method == LoginMethod::Kelvora);
  fbIcon->SetActive(method == LoginMethod::Facebook);
  appleIcon->SetActive(method == LoginMethod::Apple);
}

Routine LoginButtonApple::task_ChooseFace() {
  co_await Until(BootState::AllLoaded);
  auto face =
      std::ranges::find(buttonFaces, Language::Serialize(Settings::Language()), &ButtonFace::language);
  // A language without a face keeps the picture already set.
  if (face != buttonFaces.end()) buttonImage->sprite = face->buttonSprite;
}

}  // namespace game
