#pragma once

#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"

namespace game {

class SeasonTabs;

enum class SeasonTabType { Undefined, Missions, RewardTracks };
ENUM_NAMES(SeasonTabType, Undefined, Missions, RewardTracks)

class SeasonTabButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(SeasonTabButton, type, button, down, up)
  ACTIONS(OnClick)
  SeasonTabType type = SeasonTabType::Undefined;
  engine::Ref<engine::Button> button;
  engine::Ref<engine::Object> down, up;  // how it looks while its tab is shown, and otherwise

  void SetActive(bool active);
  void OnClick();
};

// What a tab shows. It is made anew whenever it comes to the front.
class SeasonTabViewBase : public engine::Component {
 public:
  FIELDS(SeasonTabViewBase, canvasGroup, content)
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Object> content;

  bool Visible() const { return canvasGroup && canvasGroup->alpha == 1; }
  virtual void OnFocusGained();
  virtual void OnFocusLost();
};

// Missions and rewards of the season. Opened again, the page shows the tab that it was left on.
class SeasonTabs : public engine::Component {
 public:
  using TabType = SeasonTabType;
  struct TabConfig {
    FIELDS(TabConfig, button, tabView)
    engine::Ref<SeasonTabButton> button;
    engine::Ref<SeasonTabViewBase> tabView;
  };
  FIELDS(SeasonTabs, tabs, defaultTab)
  std::vector<TabConfig> tabs;
  TabType defaultTab = TabType::Missions;

  void ActivateTab(TabType tab);
  TabType CurrentTab() const { return currentTab == TabType::Undefined ? defaultTab : currentTab; }

 private:
  TabType currentTab = TabType::Undefined;
};

}  // namespace game
