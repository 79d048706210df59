#pragma once

#include "game/garage/lootboxes/bike_perk_item.h"
#include "game/garage/shop/ui_shop_item.h"

namespace game {

struct BikeSkinData;

// The card of a paint job. One for a bike that the player lacks brings the bike along, if he can pay for
// both.
class UIShopItemBikeSkin : public UIShopItemToKeep {
 public:
  FIELDS_OF(UIShopItemBikeSkin, UIShopItem, discountLabel, perkItem)
  Ref<Text> discountLabel;
  Ref<BikePerkItem> perkItem;

  void Initialize(const PurchasesItem& item) override;
  void OnClick_BuyItem() override;
  void OnEnabled() override;

 private:
  const BikeSkinData* Skin() const;
  engine::Routine task_Purchase();
};

}  // namespace game
