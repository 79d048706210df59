#pragma once

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/rewards/shop_rules.h"
#include "game/garage/shop/ui_shop_item_timer.h"

namespace game {

enum class ShopItemState { Enabled, Expired, MaxedOut, Owned };

// Lies over a card that sells nothing any more, and says why.
class ShopItemDisabledObject : public engine::Component {
 public:
  FIELDS(ShopItemDisabledObject, stateLabel)
  Ref<Text> stateLabel;
  void Activate(ShopItemState state);
};

// What all cards of the shop consist of: see content/shop/card.xml. Some kinds lack some of it.
class ShopCardFace : public engine::Component {
 public:
  FIELDS(ShopCardFace, titleLabel, descriptionLabel, priceRoot, priceLabel, itemImage, currencyIcon,
         buyButton, loadingSpinner, bgImage, shopItemDisabledObject, timer, newOfferBadge, discountTag,
         discountPercentage)
  Ref<Text> titleLabel, descriptionLabel;
  Ref<Object> priceRoot;
  Ref<Text> priceLabel;
  Ref<Image> itemImage, currencyIcon;
  Ref<Button> buyButton;
  Ref<Object> loadingSpinner;
  Ref<Image> bgImage;
  Ref<ShopItemDisabledObject> shopItemDisabledObject;
  Ref<UIShopItemTimer> timer;
  Ref<Object> newOfferBadge, discountTag;
  Ref<Text> discountPercentage;
};

// The card of one offer, and the base of those that show and sell in their own way.
class UIShopItem : public engine::Component, public engine::ActionTarget {
 public:
  using State = ShopItemState;
  FIELDS(UIShopItem, fullWidth)
  ACTIONS(OnClick_BuyItem)
  bool fullWidth = false;  // it has a row to itself

  const std::string& Id() const { return shopItem.id; }
  const PurchasesItem& Item() const { return shopItem; }
  State GetState() const { return state_; }
  bool Sells() const { return state_ == State::Enabled && !ShopRules::IsGone(shopItem); }

  virtual void Initialize(const PurchasesItem& item);
  virtual void OnClick_BuyItem();
  virtual void SetState(State state);

 protected:
  // Makes this the card of `item`, which hears when a purchase of it has ended.
  void TakeItem(const PurchasesItem& item);
  void Offer(const PurchasesItem& item);  // with its price, until its time is up
  virtual void SetupTitle();
  // After every purchase, also one that has failed.
  virtual void OnPurchaseEnded() {}
  void SetupIcon();
  void SetupPrice();
  void SetTimer();
  void SetDiscountLayout();
  // Belongs to the player for good.
  void SetAsOwned();
  void ShowPicture(const std::string& sprite);  // here, and when he is asked
  ShopCardFace& face() const { return *object().Find<ShopCardFace>(); }

  PurchasesItem shopItem;  // a copy: catalogues come and go
  std::string price;       // as the card shows it

 private:
  engine::Routine task_ShowStorePrice();

  State state_ = State::Enabled;
  bool priceKnown_ = true;
};

// The base of cards for what a player can own only once. A bought one says so.
class UIShopItemToKeep : public UIShopItem {
 protected:
  void OnPurchaseEnded() override;
};

}  // namespace game
