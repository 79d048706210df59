#pragma once

#include "game/garage/shop/special_offer_contents.h"
#include "game/garage/shop/ui_shop_item.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// One kind of goods in a special offer.
class UIShopLootItem : public engine::Component {
 public:
  FIELDS(UIShopLootItem, icon, lootAmount, description)
  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Text> lootAmount, description;
  void SetContent(const SpecialOfferContents::Item& item);
};

// The wide card of a special offer.
class UIShopSpecialItem : public UIShopItem {
 public:
  static constexpr size_t kFirstStack = 5;  // loot items beside each other before a second row begins
  FIELDS_OF(UIShopSpecialItem, UIShopItem, lootItemStacks, featuredImage, valueLabel, backgroundImage)
  std::vector<engine::Ref<engine::Object>> lootItemStacks;
  engine::Ref<engine::Image> featuredImage;  // the mentor or the bike
  engine::Ref<engine::Text> valueLabel;
  engine::Ref<WebImage> backgroundImage;

  void Initialize(const PurchasesItem& item) override;
  void OnClick_BuyItem() override;

 protected:
  void OnPurchaseEnded() override;
};

}  // namespace game
