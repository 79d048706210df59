/*
 * Builds the cards of one tech tree in its drawn layout, colours the paths between them, and leads
 * the player from selecting a bike to unlocking, buying and riding it. OnViewActivated drops the
 * old selection, rebuilds the cards, selects one and scrolls to it. OnItemSelected arms the card's
 * next action by its state, and unlocking and buying end in Refresh, which repaints cards and
 * paths from the data. All of them share techTree_, items_ and selectedItem_, which are set anew
 * at each activation.
 */
#include "game/garage/bikes/getting/tech_tree_view.h"

#include "engine/core/routine.h"
#include "engine/ui/tap_guard.h"
#include "engine/ui/ui.h"
#include "game/backend/chosen_bike.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/garage/bikes/garage_page.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/ui_bank.h"
#include "game/ui/ui_extensions.h"
#include "game/widgets/helpers/shake.h"
#include "game/widgets/markers/simple_ui_states_resolver.h"

namespace game {

COMPONENT(TechTreeSlot);
COMPONENT(TechTreeConnector);
COMPONENT(TechTreeView);

// ---------------------------------------------------------------- paths

const char* TechTreeConnector::ColorOf(const TechTreeData& tree,
                                       const std::vector<std::string>& connections) {
  // One node that can be unlocked now decides the colour at once, even if another on the path is
  // owned. Otherwise an owned node gives OPEN, one that is unlocked but not bought gives
  // PURCHASEABLE, and none unlocked gives LOCKED. Ids that the tree doesn't have are passed over.
  bool open = false, owned = false;
  for (const std::string& id : connections) {
    const TechTreeNode* node = tree.FindNode(id);
    if (!node) continue;
    if (tree.IsNodeUnlocked(node)) {
      open = true;
      owned |= tree.IsNodePurchased(*node);
    } else if (!node->comingSoon && tree.CanUnlock(*node)) {
      return "TECH_TREE_PATH_UNLOCKABLE";
    }
  }
  return !open ? "TECH_TREE_PATH_LOCKED" : owned ? "TECH_TREE_PATH_OPEN" : "TECH_TREE_PATH_PURCHASEABLE";
}

void TechTreeConnector::SetContent(const TechTreeData& tree) {
  // A path without connections keeps the colour it was drawn with.
  if (connections.empty()) return;
  const Color color = UIBank::FindColor(ColorOf(tree, connections));
  for (Image* image : object().FindAllInChildren<Image>(true)) image->color = color;
}

// ---------------------------------------------------------------- the tree

Object* TechTreeView::Container() const {
  // Null without a tree, or when no configuration names it. Callers take that as nothing to show.
  for (const ViewContent& view : techTreeConfigurations)
    if (techTree_ && view.techTreeId == techTree_->id) return view.content.Get();
  return nullptr;
}

void TechTreeView::InitializeTechTree() {
  // Both are emptied before the search, so an id that isn't among the visible trees leaves no
  // cards and no tree from the visit before.
  items_.clear();
  techTree_ = nullptr;
  for (const TechTreeData* tree : TechTreeData::VisibleTechTrees())
    if (tree->id == techTreeId) techTree_ = tree;
  Object* container = Container();
  // Leaves only the chosen layout active. Without a container, all of them are switched off.
  for (const ViewContent& view : techTreeConfigurations)
    if (view.content) view.content->SetActive(view.content.Get() == container);
  if (!container) return;
  scrollRect->content = &UiRect::Of(*container);

  std::vector<TechTreeSlot*> slots = container->FindAllInChildren<TechTreeSlot>(true);
  for (const TechTreeNode& node : techTree_->nodeData) {
    // An empty slot id never matches, so a node without a slot id can't land in an unnamed slot.
    auto slot = std::ranges::find_if(
        slots, [&](TechTreeSlot* each) { return !each->id.empty() && each->id == node.visualSlotId; });
    // A node without a place in the layout gets no card. A slot that is found is emptied first,
    // because the layout outlives a visit and may still hold an earlier card.
    if (slot == slots.end()) continue;
    (*slot)->object().DestroyChildren();
    const std::string& name = node.unlockBikeId.empty() ? node.id : node.unlockBikeId;
    TechTreeItem& card = AddRow(itemPrototype, (*slot)->object(), name);
    UiRect::Of(card.object()).Fill();
    card.SetContent(*techTree_, node, *this);
    items_.emplace_back(card);
  }
  // The cards are already painted by SetContent, but the paths get their colours here.
  Refresh();
}

void TechTreeView::Refresh() {
  for (const Ref<TechTreeItem>& item : items_)
    if (item) item->Refresh();
  if (Object* container = Container())
    for (TechTreeConnector* path : container->FindAllInChildren<TechTreeConnector>(true))
      path->SetContent(*techTree_);
}

void TechTreeView::OnViewActivated(std::string bikeId) {
  swipeDrawer->Context = this;
  swipeDrawer->scrollRect = nullptr;
  swipeDrawer->gridLayout = nullptr;
  if (swipeDrawer->DrawerPosition() != SwipeDrawer::Position::Up) swipeDrawer->SetUpPosition();
  // Must go before the rebuild, which destroys the card that it refers to.
  selectedItem_ = nullptr;
  InitializeTechTree();
  if (bikeId.empty()) bikeId = PlayerDataService::PlayerData()->recentBike;
  // Selects in the same way as a touch, so a bike that is already bought is also chosen to ride.
  // If the bike has no card in this tree, nothing is selected.
  for (const Ref<TechTreeItem>& item : items_)
    if (item->Bike() && item->Bike()->id == bikeId) OnItemSelected(*item);
  // Follows the selection, because the task picks its bike as soon as it starts.
  task_Focus();
  SimpleUIStatesResolver::OnVisitTechTree(techTreeId);
}

// On the selected card, or the best bike that the player has here, or the tree's first ones.
Routine TechTreeView::task_Focus() {
  // Taken before the wait. If it is null or has no card, the list stays at position 0.
  const BikeData* bike = selectedItem_ ? selectedItem_->Bike()
                         : techTree_   ? techTree_->HighestPurchasedBike()
                                       : nullptr;
  co_await EndOfFrame();
  if (!Container()) co_return;
  // The layout is brought up to date first, so that the scroll below works with the cards' real
  // positions.
  Ui::Layout(scrollRect->object());
  scrollRect->SetVerticalPosition(0);
  for (const Ref<TechTreeItem>& item : items_)
    if (item && bike && item->Bike() == bike)
      ScrollRectExtension::Ext_FocusToChild(*scrollRect, UiRect::Of(item->object()));
}

void TechTreeView::OnDrawerStateChanged(bool) { task_Focus(); }

// The bike on the stage may be one that the player only looked at and doesn't own.
void TechTreeView::OnViewClosed() {
  if (const PlayerData* player = PlayerDataService::PlayerData())
    garagePage->OnBikeChanged(player->RecentBike(), true);
}

// ---------------------------------------------------------------- touches

bool TechTreeView::OnItemSelected(TechTreeItem& item) {
  using State = TechTreeItem::State;
  // Returns before anything changes, so the earlier selection and its action remain. It also keeps
  // cards without a bike away from the code below.
  if (item.ItemState() == State::ComingSoon) return false;
  // Takes the action from every card, so only the selected one can act. A card that was left needs
  // a first touch again before it unlocks or buys.
  for (const Ref<TechTreeItem>& each : items_) {
    each->OnClickAction = nullptr;
    each->SetSelected(each == &item);
  }
  garagePage->bikeStatsPanel->SetContent(item.Bike());
  // The actions work on selectedItem_, not on this item. That is sound because it is set below,
  // before any later touch can run them.
  if (item.ItemState() == State::Unlockable) item.OnClickAction = [this] { UnlockSelected(); };
  if (item.ItemState() == State::Purchasable) item.OnClickAction = [this] { PurchaseSelected(); };
  if (item.OnClickAction) TapGuard::Raise(item.object());  // only now does he see what the next tap costs
  // A bought bike is ridden from the first touch on, and the second opens its upgrades.
  if (item.ItemState() == State::Purchased) {
    Ride(item.Bike());
    item.OnClickAction = [this] { garagePage->OnClick_OpenUpgrade(); };
  }
  // False for a second touch on the same card, which then makes no click sound.
  bool changed = selectedItem_ != &item;
  selectedItem_ = &item;
  StreamBike(item.Bike());
  return changed;
}

void TechTreeView::Ride(const BikeData* bike) {
  ChosenBike::Choose(bike);
  Upstairs<MenuCalls>().StreamedContentChanged();
}

void TechTreeView::UnlockSelected() {
  if (!selectedItem_) return;
  // Too few points only shake the card. Its state doesn't change, so the next touch tries again.
  if (techTree_->TechPoints() < selectedItem_->NodeData()->unlockPrice)
    return Shake(selectedItem_->shakeAnimator);
  if (selectedItem_->flashAnimator) selectedItem_->flashAnimator->SetTrigger("Animate");
  UISounds::Play(AudioEnum::TechtreeUnlockBike);
  PlayerDataService::SendUnlockBike(selectedItem_->Bike(), "TechPoints", ItemSource::TechTree);
  // Reads the states again after the unlock was sent. The card's OnClick then calls
  // OnItemSelected, which arms whatever the new state allows.
  Refresh();
  UIObservables::Refresh();
}

void TechTreeView::PurchaseSelected() {
  if (!selectedItem_) return;
  const BikeData* bike = selectedItem_->Bike();
  auto [currency, amount] = selectedItem_->NodeData()->PurchasePrice();
  // The price is checked in the currency that the node names, and having exactly the amount is
  // enough.
  if (PlayerDataService::PlayerData()->GetCurrency(currency) < amount)
    return Shake(selectedItem_->shakeAnimator);
  if (selectedItem_->flashAnimator) selectedItem_->flashAnimator->SetTrigger("Animate");
  UISounds::Play(AudioEnum::TechtreePurchaseBike);
  PlayerDataService::SendPurchaseBike(bike, KEY_CURRENCY_SOFT, ItemSource::TechTree);
  BikeUnlockView::Show(bike, nullptr, {});
  // The new bike is ridden without another touch. Refresh follows, so that the card and its paths
  // are repainted after the purchase.
  Ride(bike);
  Refresh();
}

}  // namespace game
