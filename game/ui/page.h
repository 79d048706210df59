#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/ui/selectable.h"
#include "game/foundation/device/back_key.h"
#include "game/foundation/scenes/scene_components.h"
#include "game/ui/canvas_order.h"
#include "game/ui/menu_redirect.h"

namespace engine {
class Canvas;
class CanvasGroup;
}  // namespace engine

namespace game {

class AvatarSet;

enum class PageType { Undefined, MainPage, Fullscreen, Popup };
ENUM_NAMES(PageType, Undefined, MainPage, Fullscreen, Popup)

// A screen of the menus, found by its id: PagesStack::Find("SHOP")->Show(). It stands in the scene with its
// content switched off. Shown pages lie on a stack; PageManager::CloseOverlay takes the top one away.
class Page : public engine::Component, public IAndroidBackButtonListener, public engine::ActionTarget {
 public:
  using PageType = game::PageType;
  static constexpr int BASE_SORT_ORDER = CanvasOrder::Pages;
  FIELDS(Page, pageType, pageid, contentPages, hideCameraView, backButtonEnabled, menuHeaderVisible)
  ACTIONS(OnBackButtonPressed, OnClick_Close)

  PageType pageType = PageType::Undefined;
  std::string pageid;
  std::vector<Ref<Object>> contentPages;  // what is switched on and off together
  bool hideCameraView = false;            // nothing of the 3D scene is seen behind this page
  bool backButtonEnabled = false;         // the back key closes it
  bool menuHeaderVisible = true;

  const std::string& PageId() const { return pageid; }
  bool HasContentPages() const { return !contentPages.empty(); }
  engine::Object* FirstContentPage() const { return HasContentPages() ? contentPages[0].Get() : nullptr; }
  bool AllLoaded() const { return allLoaded; }
  engine::Canvas* Canvas() const;
  engine::CanvasGroup* CanvasGroup() const;
  // The navigation that opened the page, set before Show.
  std::optional<MenuRedirect::RedirectData> RedirectData;

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override;
  // Popups normally stand on a frozen picture of the menu.
  virtual bool IgnoreScreenGrabOptimization() const { return false; }
  void OnStarted() override;
  virtual void PreparePage() {}
  virtual void OnStart() {}
  virtual void Show();
  virtual void Hide();
  virtual void OnBackButtonPressed();
  virtual void OnClick_Close();  // the page's own button to close it; the back key does the same
  virtual void OnTransitionFinished() {}
  virtual void ResetContent() {}
  virtual void OnContentActive(bool active);
  virtual void InitializeCombiners() {}

  // The rider and bike on or below the object with that search tag; null when there is none. A template,
  // because avatars stand further up the house: the caller includes their header.
  template <class Set = AvatarSet>
  static Set* FindCombinerTarget(std::string_view combinerTag) {
    engine::Object* target = SearchableSceneObject::Find(combinerTag);
    return target ? target->FindInChildren<Set>(true) : nullptr;
  }

  void SetContentActive(bool active);
  bool StandsOnScreenGrab() const { return overGrab_; }
  void LeaveScreenGrab();

 protected:
  bool allLoaded = true;

 private:
  void GrabScene();
  bool overGrab_ = false;
};

// A page behind one of the main tabs. Tabs are never stacked: the tab bar tells them when they come and go.
class MainViewPage : public Page {
 public:
  FIELDS_OF(MainViewPage, Page, contentPagesDisableImmediate)
  std::vector<Ref<Object>> contentPagesDisableImmediate;  // not animated by the tab bar

  void Show() override {}
  void Hide() override {}
  virtual void OnFocusGained(Page* /*prevPage*/) { SetContentActive(true); }
  virtual void OnFocusGainedImmediate() { SetImmediate(true); }
  virtual void OnFocusLost() { SetContentActive(false); }
  virtual void OnFocusLostImmediate() { SetImmediate(false); }

 private:
  void SetImmediate(bool active);
};

}  // namespace game
