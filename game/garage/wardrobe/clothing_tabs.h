/*
 * Declares the row of clothing tabs, its buttons and the title bar of the wardrobe. The row finds
 * its buttons when it is created but gives them their way back to it only when the page first
 * gains focus. The row remembers the active group, which the page reads as well.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/riders/clothing_data.h"

namespace game {

ENUM_NAMES(ClothingData::ClothingGroup, Undefined, Deprecated, Outfit, Top, Accessory, Helmet, Goggles)

class ClothingItemsView;
class ClothingTabs;

// One kind of clothes in the wardrobe's row.
class ClothingTabButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(ClothingTabButton, group, highlight)
  ACTIONS(OnClick)
  ClothingData::ClothingGroup group = ClothingData::ClothingGroup::Undefined;
  Ref<Object> highlight;

  ClothingTabs* Tabs() const { return tabsContainer_.Get(); }
  void SetTabs(ClothingTabs& tabs) { tabsContainer_ = tabs; }
  void SetHighlighted(bool highlighted);
  void OnClick();

 private:
  // Empty until SetTabs is called; a tap before that has no effect.
  Ref<ClothingTabs> tabsContainer_;
};

// The row of kinds. The chosen one's clothes lie in the drawer.
class ClothingTabs : public engine::Component {
 public:
  FIELDS(ClothingTabs, defaultSelectedGroup, itemsView)
  ClothingData::ClothingGroup defaultSelectedGroup = ClothingData::ClothingGroup::Undefined;
  Ref<ClothingItemsView> itemsView;

  // Undefined until a tab is first activated. GearPage reads it in each frame with focus, to turn
  // the rider's back to the player for accessories.
  ClothingData::ClothingGroup ActiveTab() const { return activeTab_; }
  void OnPageFocusGained();  // always begins with the default
  void ActivateTab(ClothingData::ClothingGroup group);
  void OnCreated() override;

 private:
  // Collected once in OnCreated, so a button added later would be neither highlighted nor tied to
  // the row.
  std::vector<Ref<ClothingTabButton>> buttons_;
  bool initialized_ = false;
  ClothingData::ClothingGroup activeTab_ = ClothingData::ClothingGroup::Undefined;
};

// The name of what is worn.
class ClothingTitleBar : public engine::Component {
 public:
  FIELDS(ClothingTitleBar, header, subHeader)
  Ref<Text> header, subHeader;

  void SetContent(const std::string& headerText, const std::string& subHeaderText);
  void OnCreated() override;

 private:
  void Show(bool visible);
};

}  // namespace game
