/*
 * Settles what a touch on the button will do when its content is set, and shows prices or the way
 * to the garage to match. OnClick only acts on what SetContent stored and calls the popup back.
 * After the player's points or cash change, the content has to be set again.
 */
#include "game/garage/bikes/getting/get_bike_button.h"

#include "game/audio/ui_sounds.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/player/player_data.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(GetBikeButton);

void GetBikeButton::SetContent(const BikeData* bike, IGetBikePopup& popup,
                               bool shouldAlwaysRedirectToGarage) {
  using State = TechTreeData::NodeState;
  bike_ = bike;
  popup_ = &popup;
  canAfford_ = false;
  const TechTreeData* tree = bike->TechTree();
  const TechTreeNode* node = tree ? tree->FindNodeByUnlock(bike) : nullptr;
  // A bike without a node in a tree counts as locked and so leads to the garage.
  const State state = node ? tree->StateOf(*node) : State::Locked;
  const bool forSale =
      !shouldAlwaysRedirectToGarage && (state == State::Unlockable || state == State::Purchasable);
  action_ = forSale ? ButtonAction::Purchase : ButtonAction::RedirectToGarage;
  layoutGarage->SetActive(!forSale);
  layoutPrices->SetActive(forSale);
  if (!forSale) return;

  // The states for sale come only from a node, so tree and node are there from here on.
  auto [currency, amount] = node->PurchasePrice();
  const bool cash = DataContext::Current().player->GetCurrency(currency) >= amount;
  // A purchasable node has its unlocking behind it, so its tech points no longer count: with 0
  // points the bike can still be afforded if the cash is there.
  const bool techPoints = state == State::Purchasable || tree->TechPoints() >= node->unlockPrice;
  canAfford_ = cash && techPoints;
  const Color missing = UIBank::FindColor("NOTIFY_RED");
  cashPrice->SetContent(UIBank::FindSprite(currency), amount,
                        cash ? UIBank::FindColor("TEXT_WHITE") : missing);
  techpointsPrice->object().SetActive(state == State::Unlockable);
  techpointsPrice->SetContent(tree->TechPointsSprite(), node->unlockPrice,
                              techPoints ? tree->Color() : missing);
}

void GetBikeButton::OnClick() {
  if (action_ == ButtonAction::Undefined) return;
  if (action_ == ButtonAction::RedirectToGarage) {
    UISounds::Play(AudioEnum::MenuClick2);
    popup_->RedirectToGarage(bike_);
  } else if (!canAfford_) {
    UISounds::Play(AudioEnum::PopupOpen);
    popup_->RedirectToShop(bike_);
  } else {
    UISounds::Play(AudioEnum::TechtreePurchaseBike);
    popup_->PurchaseBike(bike_);
  }
}

}  // namespace game
