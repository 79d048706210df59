#pragma once

#include <utility>
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"

// Tabs within a page, as the season, the achievements and the shop have them. `Type` names a page's tabs.
namespace game {

template <class Type>
class TabChooser {
 public:
  virtual void ActivateTab(Type tab) = 0;

 protected:
  ~TabChooser() = default;
};

template <class Type>
class PageTabButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(PageTabButton, type, button, down, up)
  ACTIONS(OnClick)
  Type type = Type::Undefined;
  Ref<Button> button;
  Ref<Object> down, up;  // how it looks while its tab is shown, and otherwise

  virtual void SetActive(bool active) {
    if (button) button->interactable = !active;
    if (down) down->SetActive(active);
    if (up) up->SetActive(!active);
  }
  void OnClick() {
    if (auto* tabs = object().FindInParents<TabChooser<Type>>()) tabs->ActivateTab(type);
  }
};

// What a tab shows. It is made anew whenever it comes to the front.
class PageTabView : public engine::Component {
 public:
  FIELDS(PageTabView, canvasGroup, content)
  Ref<CanvasGroup> canvasGroup;
  Ref<Object> content;

  bool Visible() const { return canvasGroup && canvasGroup->alpha == 1; }
  void OnEnabled() override {
    if (std::exchange(deferPopulate_, false)) Populate();
  }
  virtual void OnFocusGained() {
    if (canvasGroup) canvasGroup->SetVisible(true);
  }
  virtual void OnFocusLost() {
    if (canvasGroup) canvasGroup->SetVisible(false);
  }

 protected:
  virtual void Populate() {}
  void PopulateWhenSeen() {  // now, or with the page
    deferPopulate_ = !IsActive();
    deferPopulate_ ? canvasGroup->SetVisible(false) : Populate();
  }

 private:
  bool deferPopulate_ = false;
};

// Opened again, the page shows the tab that it was left on.
template <class Type, class View = PageTabView>
class PageTabs : public engine::Component, public TabChooser<Type> {
 public:
  using TabType = Type;
  struct TabConfig {
    FIELDS(TabConfig, button, tabView)
    Ref<PageTabButton<Type>> button;
    Ref<View> tabView;
  };
  FIELDS(PageTabs, tabs, defaultTab)
  std::vector<TabConfig> tabs;
  TabType defaultTab = TabType::Undefined;

  void ActivateTab(TabType tab) override {
    currentTab = tab;
    for (const TabConfig& config : tabs) {
      if (!config.button) continue;
      const bool active = config.button->type == tab;
      config.button->SetActive(active);
      if (config.tabView) active ? config.tabView->OnFocusGained() : config.tabView->OnFocusLost();
    }
  }
  TabType CurrentTab() const { return currentTab == TabType::Undefined ? defaultTab : currentTab; }

 private:
  TabType currentTab = TabType::Undefined;
};

}  // namespace game
