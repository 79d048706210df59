#pragma once

#include "game/ui/page.h"

namespace game {

// "PROFILE": the player's own page, behind his icon in the menu's header.
class ProfilePage : public Page {
 public:
  FIELDS_OF(ProfilePage, Page)
  ACTIONS_OF(Page, OnClick_OpenPlayerSettingsPage, OnClick_OpenPlayerCard)

  void OnClick_Close() override;
  void OnClick_OpenPlayerSettingsPage();
  void OnClick_OpenPlayerCard();
};

}  // namespace game
