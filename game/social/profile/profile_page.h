#pragma once

#include "game/ui/page.h"

namespace game {

// "PROFILE": the player's own page, behind his icon in the menu's header.
class ProfilePage : public Page {
 public:
  FIELDS_OF(ProfilePage, Page)
  ACTIONS_OF(Page, OnClick_Close, OnClick_OpenPlayerSettingsPage, OnClick_OpenPlayerCard)

  void OnBackButtonPressed() override { OnClick_Close(); }
  void OnClick_Close();
  void OnClick_OpenPlayerSettingsPage();
  void OnClick_OpenPlayerCard();
};

}  // namespace game
