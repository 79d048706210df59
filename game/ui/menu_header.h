#pragma once

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "game/ui/page.h"

namespace game {

// The bar at the top of the menus: money, fuel, profile, settings. Pages decide whether it is seen.
class MenuHeader : public Only<MenuHeader>, public engine::ActionTarget {
 public:
  FIELDS(MenuHeader, profileButton)
  ACTIONS(OnClick_OpenSettingsMenu, OnClick_OpenProfilePage)
  Ref<Object> profileButton;  // shown where there is a profile page

  static bool Visible();
  static void SetVisible(bool visible);
  // Over a page that has buttons of its own there: they stay within reach.
  static void ShowWithoutTouch();
  // Above full pages, but just under this dialog and its shade; null: above all pages.
  static void PlaceUnder(const Page* dialog);

  void OnClick_OpenSettingsMenu();
  void OnClick_OpenProfilePage();

  void OnStarted() override { task_OfferProfile(); }

 private:
  engine::Routine task_OfferProfile();
};

}  // namespace game
