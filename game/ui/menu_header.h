#pragma once

#include "game/ui/page.h"

namespace game {

// The bar at the top of the menus: money, fuel, profile, settings. Pages decide whether it is seen.
class MenuHeader : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(MenuHeader)
  ACTIONS(OnClick_OpenSettingsMenu, OnClick_OpenProfilePage)

  static bool Visible();
  static void SetVisible(bool visible);
  // Above full pages, but under the shade of a dialog. Null when no page is open.
  static void PlaceOver(const Page* top);

  void OnClick_OpenSettingsMenu();
  void OnClick_OpenProfilePage();

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  static inline MenuHeader* instance_ = nullptr;
};

}  // namespace game
