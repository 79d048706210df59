#pragma once

#include <functional>

#include "game/ui/menu_redirect.h"

// What pages need of the menu around them. The menu stands further up the house and puts itself in here;
// without it (in a race, in a test) pages work all the same.
namespace game {

// The 3D scene behind the pages.
class MenuCameraScene {
 public:
  virtual ~MenuCameraScene() = default;
  virtual bool CameraSceneVisible() const = 0;
  virtual void ShowCameraScene() = 0;
  virtual void HideCameraScene() = 0;

  static inline MenuCameraScene* instance = nullptr;
};

struct MenuNeighbours {
  // The main tabs have what they show; the loading screen goes then.
  static inline std::function<bool()> tabsLoaded = [] { return true; };
  static inline std::function<void(const MenuRedirect::RedirectData&)> redirectTab = [](const auto&) {};
  static inline std::function<void()> hideEventLandingPage = [] {};
};

}  // namespace game
