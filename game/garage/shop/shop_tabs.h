#pragma once

#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/garage/shop/shop_tab_view.h"

namespace game {

enum class ShopTabType { Undefined, Default, TokenStore };
ENUM_NAMES(ShopTabType, Undefined, Default, TokenStore)

// Chooses one of the shop's tabs.
class ShopTabButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(ShopTabButton, type, button, up, down, tabLabels)
  ACTIONS(OnClick)
  ShopTabType type = ShopTabType::Undefined;
  engine::Ref<engine::Button> button;
  engine::Ref<engine::Object> up, down;  // its two looks
  std::vector<engine::Ref<engine::Text>> tabLabels;

  ShopTabType TabType() const { return type; }
  void Active(bool active);
  void OnClick();
  void OnStarted() override;
  void OnEnabled() override;
};

// The normal shop and the token store.
class ShopTabs : public engine::Component {
 public:
  using TabType = ShopTabType;
  struct TabConfig {
    FIELDS(TabConfig, button, tabView)
    engine::Ref<ShopTabButton> button;
    engine::Ref<ShopTabViewBase> tabView;
  };
  FIELDS(ShopTabs, tabs, defaultTab)
  std::vector<TabConfig> tabs;
  TabType defaultTab = TabType::Default;

  TabType CurrentTab() const { return currentTab_ == TabType::Undefined ? defaultTab : currentTab_; }
  void ActivateTab(TabType tab);
  TabType GetViewTabType(const ShopTabViewBase* view) const;

 private:
  TabType currentTab_ = TabType::Undefined;
};

}  // namespace game
