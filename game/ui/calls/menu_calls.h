#pragma once

#include "game/foundation/calls/upstairs.h"
#include "game/ui/menu_redirect.h"

namespace game {

// The 3D scene behind the pages.
class MenuCameraScene {
 public:
  virtual ~MenuCameraScene() = default;
  virtual bool CameraSceneVisible() const = 0;
  virtual void ShowCameraScene() = 0;
  virtual void HideCameraScene() = 0;
};

// What pages ask of the menu around them. Races have RaceMenuCalls.
// MenuAnswers answers, in menus/menu_answers.h.
struct MenuCalls {
  virtual ~MenuCalls() = default;
  virtual MenuCameraScene* CameraScene() { return nullptr; }
  virtual void FinishLoadingTabs() {}
  virtual bool TabsLoaded() { return true; }  // they have what they show; the loading screen goes then
  virtual void StreamedContentChanged() {}    // the player has changed bikes or clothes
  virtual void ChangeSelectedTrick() {}       // tells the server which trick the player has chosen
  virtual void RedirectTab(const MenuRedirect::RedirectData&) {}
  virtual void HideMainPages() {}  // those behind the tabs
  virtual void ShowMainPages() {}
};

}  // namespace game
