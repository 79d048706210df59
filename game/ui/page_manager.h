#pragma once

#include <memory>
#include <string_view>

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/core/scene.h"
#include "game/frame_order.h"
#include "game/ui/menu_redirect.h"

namespace game {

class PagesStack;

// Stands once in every scene with pages: owns their stack, closes them, and finishes the menu's start: it
// waits for the boot, takes the loading screen away and carries out a pending redirect.
class PageManager : public Only<PageManager> {
 public:
  FIELDS(PageManager)
  static constexpr int kOrder = FrameOrder::PageStack;

  static PageManager* Instance() { return instance_.Get(); }
  static void CloseOverlay();
  static void CloseAllOverlays();
  // Shows the header as the topmost page and the one under its dialogs want it, and behind all pages the 3D
  // scene or a still picture of it, with the sound that goes with them.
  static void RevealTop();
  static bool IsTopmostPageOfId(std::string_view pageId);
  // Callers ask MenuRedirect::HasRedirect first. A redirect that belongs elsewhere stays pending.
  static void DoRedirect();
  bool Initialized() const { return initialized_; }

  static inline MenuRedirect::RedirectScene currentScene = MenuRedirect::RedirectScene::Undefined;

  PageManager();
  ~PageManager() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void OnSceneLoaded(const std::string& name);
  engine::Routine task_finishLoading();

  std::unique_ptr<PagesStack> pagesStack_;
  bool initialized_ = false;
  bool soundsCovered_ = false;  // a page hides the 3D scene
};

}  // namespace game
