/*
 * Makes the touched tab active and the other tabs under the same parent inactive, which shows or
 * hides their views too.
 */
#include "game/social/profile/profile_page_tab.h"

namespace game {

COMPONENT(ProfilePageTabViewBase);
COMPONENT(ProfilePageTab);

void ProfilePageTab::SetActive(bool value) {
  active = value;
  ShowAsActive(value);
  view->canvasGroup->SetVisible(value);
}

void ProfilePageTab::OnClick_Activate() {
  for (auto* tab : object().Parent()->FindAllInChildren<ProfilePageTab>()) tab->SetActive(tab == this);
}

}  // namespace game
