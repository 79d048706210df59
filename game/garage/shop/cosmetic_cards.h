#pragma once

#include "game/garage/shop/ui_shop_item.h"

// Cards of things that a player can own only once, and of the tokens that buy them.
namespace game {

class UIShopItemOutfit : public UIShopItemToKeep {
 public:
  FIELDS_OF(UIShopItemOutfit, UIShopItem)
  void Initialize(const PurchasesItem& item) override;
};

class UIShopItemTrailEffect : public UIShopItemToKeep {
 public:
  FIELDS_OF(UIShopItemTrailEffect, UIShopItem, tintedImage)
  Ref<Image> tintedImage;  // for pictures without colours of their own
  void Initialize(const PurchasesItem& item) override;

 private:
  void SetupImages();
};

class UIShopItemVictoryAnimation : public UIShopItemToKeep {
 public:
  FIELDS_OF(UIShopItemVictoryAnimation, UIShopItem)
  void Initialize(const PurchasesItem& item) override;
  void OnEnabled() override;
};

// Store tokens for gold, or for tech points that are left over.
class UIShopItemTokenConversion : public UIShopItem {
 public:
  FIELDS_OF(UIShopItemTokenConversion, UIShopItem, owned, ownedIcon, ownedText)
  Ref<Object> owned;  // of the tech points that it takes; the rest is in the header
  Ref<Image> ownedIcon;
  Ref<Text> ownedText;

  void Initialize(const PurchasesItem& item) override;
  void OnClick_BuyItem() override;
  void OnEnabled() override { ShowOwned(); }

 protected:
  void OnPurchaseEnded() override { ShowOwned(); }

 private:
  const TechTreeData* Tree() const;  // null when it costs gold
  void ShowOwned();
};

}  // namespace game
