#pragma once

#include "engine/core/only.h"
#include "engine/ui/selectable.h"
#include "game/foundation/device/back_key.h"

namespace game {

// A bar at the bottom whose button closes the top page. While it stands there the main tabs' pages are
// hidden.
class BackButtonBar : public Only<BackButtonBar>,
                      public IAndroidBackButtonListener,
                      public engine::ActionTarget {
 public:
  FIELDS(BackButtonBar, backButtonBarContainer)
  ACTIONS(OnBackButtonClicked)
  Ref<Object> backButtonBarContainer;

  static void Enable();
  static void Disable();
  static void SetHidden(bool hidden);  // for a moment, without giving the tabs back
  static float Height();

  void OnBackButtonClicked();
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override;
  void OnCreated() override;

 private:
  void Listen(bool listening);

  bool visible_ = false;
};

}  // namespace game
