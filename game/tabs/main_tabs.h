#pragma once

#include "engine/core/only.h"
#include "engine/ui/canvas.h"
#include "game/foundation/device/back_key.h"
#include "game/tabs/main_tab_button.h"
#include "game/tabs/world_space_page.h"
#include "game/ui/page.h"

namespace game {

// The bar below the main menu, and the pages behind it, which lie side by side. A switch slides to the new
// page while the camera glides to its station in the 3D scene.
class MainTabs : public Only<MainTabs>, public IAndroidBackButtonListener {
 public:
  static constexpr std::string_view DEFAULT_PAGE = "MAIN";

  struct Tab {
    FIELDS(Tab, button, uiPage, worldspacePage)
    Ref<MainTabButton> button;
    Ref<MainViewPage> uiPage;
    Ref<WorldSpacePage> worldspacePage;  // may be none
    std::string_view Id() const { return uiPage ? std::string_view(uiPage->PageId()) : ""; }
  };
  FIELDS(MainTabs, tabs, transitionCurve, transitionDuration, mainPagesContent)
  std::vector<Tab> tabs;  // in their order on the bar
  engine::Curve transitionCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  float transitionDuration = 1;  // seconds
  Ref<Object> mainPagesContent;  // holds all pages of the tabs

  static MainTabs* Instance() { return instance_.Get(); }
  static MainViewPage* CurrentUIPage();
  // False when nothing is switched now: a switch is under way, or the tab is the current one.
  static bool ActivateTab(std::string id);
  static void OnTabPressed(const std::string& id);  // during a switch, the last tab follows it
  static void RedirectTab(const MenuRedirect::RedirectData& redirectData);
  static void FinishLoading();
  static bool Loaded() { return !instance_ || instance_->loaded_; }
  // While a page covers them.
  static void HideMainPages();
  static void ShowMainPages();
  static float Height();              // nothing calls it
  static void Visible(bool visible);  // nothing calls it

  const Tab* FindTab(std::string_view id) const;
  int GetIndexOfPage(const MainViewPage* page) const;  // -1: none of them
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override;

  void OnFrame() override;

 private:
  engine::Routine task_FinishLoading();
  engine::Routine task_Switch(const Tab* tab);
  bool SwitchTo(std::string id);
  void PressMeanwhile(const std::string& id);
  void ShowWorldspacePage(const Tab* tab);
  void HideWorldspacePage(const Tab* tab);
  void Slide();
  void Arrive();
  void LineUp();
  float Width() const;

  const Tab *currentTab_ = nullptr, *previousTab_ = nullptr;
  bool loaded_ = false, inTransitionPredelay_ = false, transitioning_ = false, transitionToLeft_ = false;
  float transitionTimer_ = 0;
  std::optional<MenuRedirect::RedirectData> redirectData_;
  std::string pressedMeanwhile_;  // another tab, during a switch
};

}  // namespace game
