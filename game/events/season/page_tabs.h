#pragma once

#include <utility>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"

// Tabs within a page, as the season and the achievements have them. `Type` names a page's tabs.
namespace game {

template <class Type>
class PageTabs;

template <class Type>
class PageTabButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(PageTabButton, type, button, down, up)
  ACTIONS(OnClick)
  Type type = Type::Undefined;
  engine::Ref<engine::Button> button;
  engine::Ref<engine::Object> down, up;  // how it looks while its tab is shown, and otherwise

  void SetActive(bool active) {
    if (button) button->interactable = !active;
    if (down) down->SetActive(active);
    if (up) up->SetActive(!active);
  }
  void OnClick() {
    if (auto* tabs = object().FindInParents<PageTabs<Type>>()) tabs->ActivateTab(type);
  }
};

// What a tab shows. It is made anew whenever it comes to the front.
class PageTabView : public engine::Component {
 public:
  FIELDS(PageTabView, canvasGroup, content)
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Object> content;

  bool Visible() const { return canvasGroup->alpha == 1; }
  virtual void OnFocusGained() { canvasGroup->SetVisible(true); }
  virtual void OnFocusLost() { canvasGroup->SetVisible(false); }
};

// A tab with a list. Rows get their places only on a page that is seen, so the list waits for that.
class PageTabList : public PageTabView {
 public:
  FIELDS_OF(PageTabList, PageTabView)
  void OnFocusGained() override {
    PageTabView::OnFocusGained();
    deferPopulate = !IsActive();
    deferPopulate ? canvasGroup->SetVisible(false) : Populate();
  }
  void OnFocusLost() override {
    filling.Stop();  // it would show itself in front of the other tab
    PageTabView::OnFocusLost();
  }
  void OnEnabled() override {
    if (std::exchange(deferPopulate, false)) Populate();
  }
  virtual void Populate() {}

 protected:
  engine::Routine filling;

 private:
  bool deferPopulate = false;
};

// Opened again, the page shows the tab that it was left on.
template <class Type>
class PageTabs : public engine::Component {
 public:
  using TabType = Type;
  struct TabConfig {
    FIELDS(TabConfig, button, tabView)
    engine::Ref<PageTabButton<Type>> button;
    engine::Ref<PageTabView> tabView;
  };
  FIELDS(PageTabs, tabs, defaultTab)
  std::vector<TabConfig> tabs;
  TabType defaultTab = TabType::Undefined;

  void ActivateTab(TabType tab) {
    currentTab = tab;
    for (const TabConfig& config : tabs) {
      const bool active = config.button->type == tab;
      config.button->SetActive(active);
      active ? config.tabView->OnFocusGained() : config.tabView->OnFocusLost();
    }
  }
  TabType CurrentTab() const { return currentTab == TabType::Undefined ? defaultTab : currentTab; }

 private:
  TabType currentTab = TabType::Undefined;
};

}  // namespace game
