#pragma once

#include <functional>

#include "game/social/settings/accounts/zar_view.h"
#include "game/ui/page.h"

namespace game {

// The page "POPUP_ZAR" around the login view. Settings, shop and events open it by that id.
class ZARPage : public Page {
 public:
  FIELDS_OF(ZARPage, Page, zarView)
  Ref<ZARView> zarView;
  std::function<void()> CloseCallback;  // for one visit

  void Show() override;
  void OnClick_Close() override;
};

// The account's row in the settings: an invitation to sign in, or who is signed in.
class ZARButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(ZARButton, layoutLogin, layoutLogout, zarUserName, loginIconSwitcher)
  ACTIONS(OnClick)
  Ref<Object> layoutLogin, layoutLogout;
  Ref<Text> zarUserName;
  Ref<LoginIconSwitcher> loginIconSwitcher;

  void OnEnabled() override { Refresh(); }
  void Refresh();
  void OnClick();
};

}  // namespace game
