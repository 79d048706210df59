#pragma once

#include "game/garage/shop/special_offer_contents.h"
#include "game/garage/shop/ui_shop_item.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// One kind of goods in a special offer.
class UIShopLootItem : public engine::Component {
 public:
  FIELDS(UIShopLootItem, icon, lootAmount, description)
  Ref<Image> icon;
  Ref<Text> lootAmount, description;
  void SetContent(const SpecialOfferContents::Item& item);
};

// The wide card of a special offer.
class UIShopSpecialItem : public UIShopItem {
 public:
  static constexpr size_t kFirstStack = 5;  // loot items beside each other before a second row begins
  FIELDS_OF(UIShopSpecialItem, UIShopItem, lootItemStacks, featuredImage, valueLabel, backgroundImage)
  std::vector<Ref<Object>> lootItemStacks;
  Ref<Image> featuredImage;  // the mentor or the bike
  Ref<Text> valueLabel;
  Ref<WebImage> backgroundImage;

  void Initialize(const PurchasesItem& item) override;
  void OnClick_BuyItem() override;

 protected:
  void OnPurchaseEnded() override;
};

}  // namespace game
