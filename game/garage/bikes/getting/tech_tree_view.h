#pragma once

#include <string>
#include <vector>

#include "engine/ui/scroll_rect.h"
#include "game/garage/bikes/garage_page_tab.h"
#include "game/garage/bikes/getting/tech_tree_item.h"
#include "game/widgets/lists/swipe_drawer.h"

namespace game {

// A place for a card in the drawn layout of a tree.
class TechTreeSlot : public engine::Component {
 public:
  FIELDS(TechTreeSlot, id)
  std::string id;  // TechTreeNode::visualSlotId
};

// A path between cards. Its pictures take the colour of what the player has reached along it.
class TechTreeConnector : public engine::Component {
 public:
  FIELDS(TechTreeConnector, connections)
  std::vector<std::string> connections;  // node ids
  void SetContent(const TechTreeData& tree);
  static const char* ColorOf(const TechTreeData& tree, const std::vector<std::string>& connections);
};

// A tech tree in the garage's drawer: here new bikes are unlocked with tech points and then bought. The
// layout of each tree is a template that content/tables/make.py draws.
class TechTreeView : public GaragePageTabView, public ISwipeDrawerContext {
 public:
  struct ViewContent {
    FIELDS(ViewContent, techTreeId, content)
    std::string techTreeId;
    Ref<Object> content;
  };
  FIELDS_OF(TechTreeView, GaragePageTabView, itemPrototype, swipeDrawer, scrollRect, techTreeConfigurations)
  Ref<TechTreeItem> itemPrototype;
  Ref<SwipeDrawer> swipeDrawer;
  Ref<ScrollRect> scrollRect;
  std::vector<ViewContent> techTreeConfigurations;
  std::string techTreeId;

  // With the card of that bike selected, or of the player's own.
  void OnViewActivated(std::string bikeId) override;
  void OnViewClosed() override;
  void OnDrawerStateChanged(bool isOpened) override;
  // True when the selection has changed.
  bool OnItemSelected(TechTreeItem& item);

 private:
  engine::Object* Container() const;
  void InitializeTechTree();
  void Refresh();
  void UnlockSelected();
  void PurchaseSelected();
  void Ride(const BikeData* bike);
  engine::Routine task_Focus();

  std::vector<Ref<TechTreeItem>> items_;
  Ref<TechTreeItem> selectedItem_;
  const TechTreeData* techTree_ = nullptr;
};

}  // namespace game
