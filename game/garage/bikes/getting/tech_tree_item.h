#pragma once

#include <functional>

#include "engine/animation/animator.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/bikes/tech_tree.h"
#include "game/widgets/counters/price_view.h"

namespace game {

class TechTreeView;

// The card of a bike in a tech tree. The first touch selects it and shows its price, the next one unlocks,
// buys or opens it.
class TechTreeItem : public engine::Component, public engine::ActionTarget {
 public:
  using State = TechTreeData::NodeState;
  FIELDS(TechTreeItem, nameLabel, nickNameLabel, tierLabel, tierBadge, upgradeButton, bgImage, bikeImage,
         selectedFrame, infoText, lockSymbol, priceViewUnlock, priceViewPurchase, flashAnimator,
         shakeAnimator)
  ACTIONS(OnClick)
  Ref<Text> nameLabel, nickNameLabel, tierLabel, infoText;
  Ref<Object> upgradeButton, lockSymbol;
  Ref<Graphic> tierBadge;
  Ref<Image> bgImage, bikeImage, selectedFrame;
  Ref<PriceView> priceViewUnlock, priceViewPurchase;
  Ref<Animator> flashAnimator, shakeAnimator;  // for yes and no

  void SetContent(const TechTreeData& tree, const TechTreeNode& node, TechTreeView& panel);
  void Refresh();
  void SetSelected(bool selected);
  void OnClick();

  State ItemState() const { return state_; }
  const BikeData* Bike() const { return bikeData_; }
  const TechTreeData* TechTree() const { return tree_; }
  const TechTreeNode* NodeData() const { return nodeData_; }
  std::function<void()> OnClickAction;

 private:
  void ShowPrices();

  const TechTreeData* tree_ = nullptr;
  const TechTreeNode* nodeData_ = nullptr;
  const BikeData* bikeData_ = nullptr;
  Ref<TechTreeView> techTreePanel_;
  State state_ = State::Undefined;
  bool selected_ = false;
};

}  // namespace game
