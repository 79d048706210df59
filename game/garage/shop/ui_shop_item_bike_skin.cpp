/*
 * Sells a paint job for a bike, and first the bike itself if the player lacks it. Initialize takes
 * over price, state and timer through Offer and fills the rest of the card from the skin's data. A
 * click only opens the question; task_Purchase starts once the player has accepted and ends, if
 * nothing stops it, by handing the offer to the purchase handler.
 */
#include "game/garage/shop/ui_shop_item_bike_skin.h"

#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/bikes/getting/get_bike_popup.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/garage/shop/purchase_box_popup.h"
#include "game/services/purchases_service.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(UIShopItemBikeSkin);

// Null both for an offer without a skin and for an id that is not found, so callers have to check.
const BikeSkinData* UIShopItemBikeSkin::Skin() const {
  return shopItem.contents.bikeSkin ? BikeSkinData::Find(shopItem.contents.bikeSkin->id) : nullptr;
}

void UIShopItemBikeSkin::Initialize(const PurchasesItem& item) {
  Offer(item);
  const BikeSkinData* skin = Skin();
  const BikeData* bike = skin ? BikeData::Find(skin->bikeId) : nullptr;
  // Without a known skin and bike there is nothing to describe, so the card is hidden.
  if (!bike) return object().SetActive(false);
  face().titleLabel->text = skin->LocalizedName();
  face().descriptionLabel->text = bike->LocalizedName();
  ShowPicture(skin->Image());
  const auto perks = skin->Perks();
  perkItem->object().SetActive(!perks.empty());
  if (!perks.empty()) perkItem->SetContent(*perks[0]);
  const int discount = skin->DiscountPercentage();
  face().discountTag->SetActive(discount > 0);
  discountLabel->text = LocalizationHelper::Format("SHOP_DISCOUNT_PERCENTAGE", {std::to_string(discount)});
  face().newOfferBadge->SetActive(true);
  // Called by hand because an earlier enabling may have come before the card had its offer. It has
  // to be last: for an owned skin it removes the badge that the line above switches on.
  OnEnabled();
}

// The paint job may have been bought in the garage since.
void UIShopItemBikeSkin::OnEnabled() {
  if (const BikeSkinData* skin = Skin(); skin && !skin->Locked()) SetAsOwned();
}

void UIShopItemBikeSkin::OnClick_BuyItem() {
  auto* popup = PagesStack::Find<PurchaseBoxPopup>("POPUP_PURCHASE");
  if (!popup) return;
  auto accepted = [self = Ref<UIShopItemBikeSkin>(*this)] {
    if (self) self->task_Purchase();
  };
  popup->SetContent(shopItem, price, false, accepted);
  popup->Show();
}

// For a bike that the player lacks he gets that first, or hears what he lacks for it.
Routine UIShopItemBikeSkin::task_Purchase() {
  PageManager::CloseOverlay();  // the question
  const BikeSkinData* skin = Skin();
  const BikeData* bike = skin ? BikeData::Find(skin->bikeId) : nullptr;
  if (!bike) co_return;
  const PlayerData* player = PlayerDataService::PlayerData();
  // A player who has the bike skips all this and goes straight to buying the skin.
  if (!player->bikes.Contains(bike->id)) {
    const TechTreeData* tree = bike->TechTree();
    const TechTreeNode* node = tree ? tree->FindNodeByUnlock(bike) : nullptr;
    if (!node) co_return;
    const bool unlocked = tree->IsNodeUnlocked(node);
    // Tech points matter only while the node is locked. If it cannot be unlocked yet the garage
    // opens, and if only points are missing a popup says so; either way the skin is not bought.
    if (!unlocked && !tree->CanUnlock(*node)) co_return GetBikePopup::OpenGarage(bike);
    if (!unlocked && tree->TechPoints() < node->unlockPrice)
      co_return GetBikePopup::ShowNotEnoughTechPopup(*tree);
    const auto [currency, amount] = node->PurchasePrice();
    if (player->GetCurrency(currency) < amount) co_return MessageBoxPopup::TellNotEnough(KEY_CURRENCY_SOFT);
    // The purchase itself tells what is missing, before tech points are spent for nothing.
    if (unlocked || shopItem.CanAfford()) {
      co_await GetBikePopup::task_GetBike(*this, bike, ItemSource::SkinPurchase);
      // Shared by the view's callback and the waiting condition, so it lives as long as either
      // needs it. The skin's purchase waits until the view has closed.
      auto shown = std::make_shared<bool>(true);
      BikeUnlockView::Show(bike, nullptr, [shown] { *shown = false; });
      auto closed = [shown] { return !*shown; };
      co_await Until(closed);
    }
  }
  // Also reached when the bike was left out because the skin is too dear. With 60 tech points for
  // a node of 50 and enough money for the bike, but too little for the skin, no points are spent
  // and BuyItem is still called.
  PurchasesService::PurchaseHandler().BuyItem(shopItem, price);
}

}  // namespace game
