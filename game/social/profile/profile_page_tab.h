#pragma once

#include "engine/ui/canvas.h"
#include "game/widgets/controls/tab_head.h"

namespace game {

// What a tab of the profile shows. Views keep their place; those of the other tabs are invisible.
class ProfilePageTabViewBase : public engine::Component {
 public:
  FIELDS(ProfilePageTabViewBase, canvasGroup)
  Ref<CanvasGroup> canvasGroup;

  // The profile opens and closes.
  virtual void OnViewActivated() {}
  virtual void OnViewDeactivated() {}

  void OnEnabled() override { OnViewActivated(); }
  void OnDisabled() override { OnViewDeactivated(); }
};

// A tab of the profile, on its button. A touch makes it the active one of those beside it.
class ProfilePageTab : public TabHead, public engine::ActionTarget {
 public:
  FIELDS_OF(ProfilePageTab, TabHead, view, active)
  ACTIONS(OnClick_Activate)
  Ref<ProfilePageTabViewBase> view;
  bool active = false;  // change it with SetActive

  ProfilePageTabViewBase* View() const { return view.Get(); }
  bool Active() const { return active; }
  void SetActive(bool value);

  void OnStarted() override { SetActive(active); }
  void OnClick_Activate();
};

}  // namespace game
