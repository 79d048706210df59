/*
 * Fills a card with its offer and keeps button, timer and overlay in step with its state. Offer
 * does the part that concerns selling: it copies the item, shows the price, enables the card and
 * starts the timer; Initialize adds discount, pictures and texts. The buy button depends on both
 * state_ and priceKnown_, so SetState and task_ShowStorePrice each change one and look at the
 * other. When a purchase ends, the callback stored in the copy leads back to OnPurchaseEnded.
 */
#include "game/garage/shop/ui_shop_item.h"

#include "game/data/bikes/bike_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_character.h"
#include "game/data/text.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/shop/ui_shop_block.h"
#include "game/garage/shop/ui_shop_row_container.h"
#include "game/services/purchases_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(ShopItemDisabledObject);
COMPONENT(ShopCardFace);
COMPONENT(UIShopItem);

using Price = PurchasesItem::PriceTypeEnum;

void ShopItemDisabledObject::Activate(ShopItemState state) {
  object().SetActive(state != ShopItemState::Enabled);
  // Enabled ends up with the text for owned as well, which nobody sees because the overlay is
  // inactive then.
  const char* key = state == ShopItemState::Expired    ? "SHOP_EXPIRED"
                    : state == ShopItemState::MaxedOut ? "SHOP_MAXED_OUT"
                                                       : "SHOP_OWNED";
  stateLabel->text = LocalizationHelper::Find(key);
}

void UIShopItem::TakeItem(const PurchasesItem& item) {
  shopItem = item;
  // Set after the copy, which would overwrite it. The card is tested again after OnPurchaseEnded,
  // since an override may have removed it, and the block is told last because its check reads the
  // state that OnPurchaseEnded may change.
  shopItem.cb_PurchaseEnded = [self = Ref<UIShopItem>(*this)] {
    if (!self) return;
    self->OnPurchaseEnded();
    auto* block = self ? self->object().FindInParents<UIShopBlock>() : nullptr;
    if (block) block->TellWhetherAnythingIsLeft();
  };
}

void UIShopItem::Offer(const PurchasesItem& item) {
  TakeItem(item);
  SetupPrice();
  SetState(State::Enabled);
  SetTimer();
}

void UIShopItem::Initialize(const PurchasesItem& item) {
  Offer(item);
  SetDiscountLayout();
  SetupIcon();
  SetupTitle();
}

void UIShopItem::SetupIcon() {
  const PurchasesImageDatabase& pictures = DataManager::PurchasesImageDatabase();
  // An icon given as a web address is not looked up. Without a sprite the method ends here and
  // leaves picture and colours untouched.
  const std::string sprite = shopItem.icon.starts_with("http") ? "" : pictures.FindSprite(shopItem.icon);
  if (sprite.empty()) return;
  face().itemImage->sprite = sprite;
  // Tokens show whom or which bike they are for, here and when the player is asked.
  if (shopItem.HasMentorTokensPreroll()) {
    // Only the first entry is pictured, and begin() may be read only because the condition above
    // stands for there being one. Mentors win when an offer has tokens of both kinds.
    const std::string& mentor = shopItem.contents.mentors->preroll.begin()->first;
    ShowPicture(NPCCharacter::FindCharacter(mentor).Sprite(PortraitType::Token));
  } else if (shopItem.HasBikeRankTokensPreroll()) {
    const BikeData* bike = BikeData::Find(shopItem.contents.bikeRankTokens->preroll.begin()->first);
    if (bike) ShowPicture(bike->BikeSpecialImage());
  }
  const Color color = pictures.FindColor(shopItem.icon);
  if (face().bgImage) face().bgImage->color = color;
  if (face().descriptionLabel) face().descriptionLabel->color = color;
}

// Writes into the card's own copy of the offer, so it must come after TakeItem, which replaces
// that copy.
void UIShopItem::ShowPicture(const std::string& sprite) {
  face().itemImage->sprite = shopItem.purchasePopupSprite = sprite;
}

void UIShopItem::SetupPrice() {
  const ShopCardFace& parts = face();
  const Price type = shopItem.PriceType();
  const std::string& currency = shopItem.priceData.currencyKey;
  // True for prices in a currency of the game, the only ones that show a currency icon beside the
  // number.
  const bool counted = type != Price::Free && type != Price::RealMoney;
  parts.loadingSpinner->SetActive(false);
  parts.currencyIcon->object().SetActive(counted);
  parts.priceLabel->object().SetActive(true);
  if (auto* band = parts.priceRoot->Find<Image>())
    band->style = type == Price::Free || type == Price::RealMoney ? "button-good" : "button-quiet";
  if (type == Price::Free) {
    parts.priceLabel->text = LocalizationHelper::Find("FREE");
  } else if (type == Price::RealMoney) {
    task_ShowStorePrice();
  } else {
    // The text is kept in `price` as well, because OnClick_BuyItem passes it on with the offer.
    price = parts.priceLabel->text = std::to_string(shopItem.priceData.priceUnitValue);
    if (currency.empty()) return;
    parts.priceLabel->color = UIBank::FindColor(currency);
    parts.currencyIcon->sprite = UIBank::FindSprite(currency);
  }
}

// Only the device's store knows it, in the player's own money.
Routine UIShopItem::task_ShowStorePrice() {
  // Spinner, label and button change together. state_ is read at the time of the call, so a card
  // that expired during the wait stays unpressable once its price arrives.
  auto show = [this](bool known) {
    priceKnown_ = known;
    face().loadingSpinner->SetActive(!known);
    face().priceLabel->object().SetActive(known);
    face().buyButton->interactable = known && state_ == State::Enabled;
  };
  if (!PurchasesService::Initialized()) {
    show(false);
    co_await Until(PurchasesService::Initialized);
  }
  // For real money currencyKey is what the store's price is looked up by, not a currency of the
  // game.
  price = face().priceLabel->text = PurchasesService::GetRealMoneyPrice(shopItem.priceData.currencyKey);
  show(true);
}

void UIShopItem::SetupTitle() {
  face().titleLabel->text = LocalizationHelper::Find(shopItem.label);
  if (!face().descriptionLabel) return;
  const std::string description = shopItem.contents.GetDescription(false);
  // A description that only repeats the title, such as "Gold" under "GOLD", is blanked. The title
  // has to be set first, as it is read back from its label.
  face().descriptionLabel->text = EqualIgnoringCase(description, face().titleLabel->text) ? "" : description;
}

void UIShopItem::SetTimer() {
  if (!face().timer) return;
  // An expirationTime of 0 or less means that the offer has no end, so no timer is shown.
  if (shopItem.expirationTime > 0)
    face().timer->Initialize(shopItem.expirationTime);
  else
    face().timer->Activate(false);
}

void UIShopItem::SetDiscountLayout() {
  // -1 marks an offer without a discount. Others are whole percentages: 25 becomes 0.25 for
  // Percent.
  const bool discounted = shopItem.discount != -1;
  if (face().discountTag) face().discountTag->SetActive(discounted);
  if (discounted && face().discountPercentage)
    face().discountPercentage->text = Percent(shopItem.discount / 100.0);
}

void UIShopItem::OnClick_BuyItem() { PurchasesService::PurchaseHandler().BuyItem(shopItem, price); }

void UIShopItem::SetState(State state) {
  // Stored before the row is told, so that GetState already answers Expired if the row asks its
  // cards.
  state_ = state;
  if (state == State::Expired)
    if (auto* row = object().FindInParents<UIShopRowContainer>()) row->CheckForExpired();
  if (face().shopItemDisabledObject) face().shopItemDisabledObject->Activate(state);
  if (face().buyButton) face().buyButton->interactable = state == State::Enabled && priceKnown_;
}

// What is owned neither runs out nor costs anything, so timer, price and badge go before the
// overlay says so. SetState also turns off the buy button.
void UIShopItem::SetAsOwned() {
  if (face().timer) face().timer->Activate(false);
  if (face().priceRoot) face().priceRoot->SetActive(false);
  if (face().newOfferBadge) face().newOfferBadge->SetActive(false);
  SetState(State::Owned);
}

void UIShopItemToKeep::OnPurchaseEnded() {
  // The hook runs after failed purchases too; without this check they would mark the card as
  // owned.
  if (!PurchasesService::LastPurchaseFailed()) SetAsOwned();
}

}  // namespace game
