#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/riders/clothing_data.h"
#include "game/garage/lootboxes/unlock_layouts.h"
#include "game/widgets/lists/swipe_drawer_view_base.h"

namespace game {

class ClothingItemsView;
class ClothingTitleBar;
class GearPage;

// A card with a piece of clothing. SetContent shows the picture that has been streamed; ShowItem, for pages
// that have nothing else to do with clothes, sees to that itself.
class ClothingItem : public engine::Component, public engine::ActionTarget, public ItemTile {
 public:
  FIELDS(ClothingItem, icon, nameLabel, highlightedItems)
  ACTIONS(OnClick)
  Ref<RawImage> icon;
  Ref<Text> nameLabel;
  std::vector<Ref<Object>> highlightedItems;  // shown while it is selected

  const game::ClothingData* ClothingData() const { return clothingData_; }
  void SetContent(const game::ClothingData& item, ClothingItemsView* list = nullptr);
  void ShowItem(const std::string& id) override;
  void SetSelected(bool selected);
  void OnClick();

 private:
  engine::Routine task_ShowIcon();
  Ref<ClothingItemsView> itemList_;
  const game::ClothingData* clothingData_ = nullptr;
};

// The drawer with the player's clothes of one kind. What he taps is put on at once.
class ClothingItemsView : public SwipeDrawerViewBase, public ISwipeDrawerContext {
 public:
  FIELDS_OF(ClothingItemsView, SwipeDrawerViewBase, page, titleBar, itemsContainer, itemsCanvasGroup,
            itemPrototype, emptyItemPrototype)
  Ref<GearPage> page;
  Ref<ClothingTitleBar> titleBar;
  Ref<Object> itemsContainer;
  Ref<CanvasGroup> itemsCanvasGroup;
  Ref<ClothingItem> itemPrototype;
  Ref<Object> emptyItemPrototype;

  float TopMarginFudge() const override { return -14; }
  float BottomMarginFudge() const override { return 14; }
  void SetContent(ClothingData::ClothingGroup group, ClothingData::Gender gender);
  void SelectItem(ClothingItem* item, bool streamNewContent);
  void OnDrawerStateChanged(bool isOpened) override;

  void OnStarted() override;
  void OnDisabled() override;

 private:
  engine::Routine task_Populate(ClothingData::ClothingGroup group, ClothingData::Gender gender);

  std::vector<Ref<ClothingItem>> items_;
  Ref<ClothingItem> selectedItem_;
  engine::Routine populateTask_;
};

}  // namespace game
