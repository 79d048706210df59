/*
 * Fills one card of a tech tree and repaints it whenever its data or selection changes. SetContent
 * must come first, because Refresh reads the tree and the node without checking them. Refresh
 * works out the state, writes names, tier and picture, and ends in SetSelected, which sets
 * whatever depends on state and selection together. A touch runs the action that the panel has
 * armed and then reports to the panel, which moves the selection and arms the next action.
 */
#include "game/garage/bikes/getting/tech_tree_item.h"

#include "game/audio/ui_sounds.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/bikes/getting/tech_tree_view.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TechTreeItem);

namespace {

using State = TechTreeItem::State;

// How a card looks while the player can't ride its bike yet.
struct Look {
  // Colour ids for UIBank, of the frame, the background and the bike's picture.
  const char *frame, *background, *bike;
  // Two localization keys, for the card at rest and for the selected one, then the colour id of
  // that text.
  const char *text, *selectedText, *textColor;
};

Look LookOf(State state) {
  switch (state) {
    case State::Unlockable:
      return {"KTM_ORANGE",         "TECH_TREE_ITEM_UNLOCKABLE", "TECH_TREE_ITEM_LOCKED",
              "TECH_TREE_UNLOCKED", "TECH_TREE_UNLOCK",          "KTM_ORANGE"};
    case State::Purchasable:
      return {KEY_CURRENCY_SOFT,       "TECH_TREE_ITEM_PURCHASEABLE", "TECH_TREE_ITEM_LOCKED",
              "TECH_TREE_PURCHASABLE", "TECH_TREE_PURCHASE",          KEY_CURRENCY_SOFT};
    case State::Purchased:
      return {"HIGHLIGHT_YELLOW", "TECH_TREE_ITEM_OWNED", "TEXT_WHITE",
              "TECH_TREE_OWNED",  "TECH_TREE_OWNED",      "HIGHLIGHT_YELLOW"};
    case State::ComingSoon:
      return {"HIGHLIGHT_YELLOW",      "TECH_TREE_ITEM_COMING_SOON",
              "TECH_TREE_ITEM_LOCKED", "COMING_SOON",
              "COMING_SOON",           "TEXT_HIGHLIGHT"};
    // Locked ends here, and so does Undefined, the state that a card has before its first Refresh.
    default:
      return {"HIGHLIGHT_YELLOW", "TECH_TREE_ITEM_LOCKED", "TECH_TREE_ITEM_LOCKED",
              "TECH_TREE_LOCKED", "TECH_TREE_LOCKED",      "TEXT_HIGHLIGHT"};
  }
}

}  // namespace

void TechTreeItem::SetContent(const TechTreeData& tree, const TechTreeNode& node, TechTreeView& panel) {
  tree_ = &tree;
  nodeData_ = &node;
  bikeData_ = BikeData::Find(node.unlockBikeId);
  techTreePanel_ = &panel;
  Refresh();
}

void TechTreeItem::Refresh() {
  state_ = tree_->StateOf(*nodeData_);
  // From here on, any state but ComingSoon means that bikeData_ isn't null. The lines below and
  // the panel rely on that.
  if (!bikeData_) state_ = State::ComingSoon;  // announced, without a bike to show
  const bool known = state_ != State::ComingSoon;
  const std::string unknown = LocalizationHelper::Find("UNKNOWN_BIKE");
  if (nameLabel) nameLabel->text = known ? bikeData_->LocalizedModelName() : unknown;
  if (nickNameLabel) {
    nickNameLabel->text = known ? bikeData_->LocalizedNickname() : unknown;
    nickNameLabel->color = tree_->Color();
  }
  if (tierLabel) tierLabel->text = known ? bikeData_->TierRoman() : "?";
  if (tierBadge) tierBadge->color = known ? bikeData_->TierColor() : UIBank::FindColor("TIER_0");
  if (bikeImage)
    bikeImage->sprite = known ? bikeData_->BikeImage() : UIBank::FindSprite("TECH_TREE_COMING_SOON");
  Show(lockSymbol, state_ == State::Locked);
  ShowPrices();
  // Passes the old selection on, so that a selected card stays selected but takes the look of its
  // new state. When it goes from Unlockable to Purchasable, the unlock price gives way to the
  // purchase price.
  SetSelected(selected_);
}

// Only fills the price that fits the state. Whether it is seen is up to SetSelected, so a card at
// rest already holds the right numbers.
void TechTreeItem::ShowPrices() {
  if (priceViewUnlock && state_ == State::Unlockable) {
    // An exact match is enough: 50 points pay a price of 50, while 49 turn it red. UnlockSelected
    // in the panel draws the same line.
    bool enough = tree_->TechPoints() >= nodeData_->unlockPrice;
    priceViewUnlock->SetContent(tree_->TechPointsSprite(), nodeData_->unlockPrice,
                                enough ? tree_->Color() : UIBank::FindColor("NOTIFY_RED"));
  }
  if (priceViewPurchase && state_ == State::Purchasable) {
    auto [currency, amount] = nodeData_->PurchasePrice();
    bool enough = DataContext::Current().player->GetCurrency(currency) >= amount;
    priceViewPurchase->SetContent(UIBank::FindSprite(currency), amount,
                                  UIBank::FindColor(enough ? "TEXT_WHITE" : "NOTIFY_RED"));
  }
}

void TechTreeItem::SetSelected(bool selected) {
  selected_ = selected;
  const Look look = LookOf(state_);
  const bool owned = state_ == State::Purchased;
  // Owned or selected cards are drawn in full, the others are dimmed.
  const float bikeAlpha = owned || selected ? 1 : 0.45f, textAlpha = owned || selected ? 1 : 0.7f;
  auto color = [](const char* id, float alpha = 1) {
    Color found = UIBank::FindColor(id);
    // Scales the alpha of the palette instead of replacing it: a colour with alpha 0.8 at 0.45
    // comes out at 0.36.
    found.a *= alpha;
    return found;
  };
  if (selectedFrame) {
    selectedFrame->object().SetActive(selected);
    selectedFrame->color = color(look.frame);
  }
  if (bgImage) bgImage->color = color(owned && selected ? "TECH_TREE_ITEM_SELECTED" : look.background);
  if (bikeImage)
    bikeImage->color = color(selected && state_ != State::ComingSoon ? "TEXT_WHITE" : look.bike, bikeAlpha);
  if (infoText) {
    infoText->text = LocalizationHelper::Find(selected ? look.selectedText : look.text);
    infoText->color = color(look.textColor, textAlpha);
  }
  // At most one of these three shows, since each needs another state, and none shows on a card at
  // rest.
  Show(priceViewUnlock, selected && state_ == State::Unlockable);
  Show(priceViewPurchase, selected && state_ == State::Purchasable);
  Show(upgradeButton, selected && owned);
}

void TechTreeItem::OnClick() {
  // The action may arm the next one.
  std::function<void()> action = OnClickAction;
  // Runs the copy, so the function stays alive even if the action assigns OnClickAction.
  if (action) action();
  // Comes after the action so that the panel sees the state that the action left. If an unlock
  // made the card Purchasable, buying is armed for the next touch. The click sounds only when the
  // selection moved to another card.
  if (techTreePanel_ && techTreePanel_->OnItemSelected(*this)) UISounds::Play(AudioEnum::MenuClick2);
}

}  // namespace game
