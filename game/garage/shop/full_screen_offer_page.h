#pragma once

#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "game/garage/shop/ui_shop_special_item.h"
#include "game/ui/page.h"

namespace game {

// Goods of a special offer on its own page: a touch tells what they are for.
class UIShopLootItemFS : public UIShopLootItem, public engine::ActionTarget {
 public:
  FIELDS_OF(UIShopLootItemFS, UIShopLootItem, infoText, image, scaleCurve, layoutElement, canvasGroup,
            buttonArrow)
  ACTIONS(OnClick_MoreInfo)
  static constexpr float INFO_SCALE_TIME = 0.3f;  // seconds
  static constexpr float SIZE_CLOSED = 58, SIZE_OPEN = 200;
  Ref<Text> infoText;
  Ref<Image> image;
  engine::Curve scaleCurve;
  Ref<LayoutElement> layoutElement;  // the item's height
  Ref<CanvasGroup> canvasGroup;      // what is seen only while it is open
  Ref<Object> buttonArrow;

  void SetContent(const SpecialOfferContents::Item& item);
  void OnClick_MoreInfo();
  void Collapse();

 private:
  void Open(bool open);
  engine::Routine task_scaleSpacer(float size, float alpha);

  bool open_ = false;
  engine::Routine scaling_;
};

// "FULL_SCREEN_SPECIAL_OFFER": one special offer with all that is in it.
class FullScreenOfferPage : public Page {
 public:
  FIELDS_OF(FullScreenOfferPage, Page, lootItemStack, valueLabel, discountLabel, timer, backgroundImage,
            titleLabel, descriptionLabel, priceLabel, buyButton, featuredImage)
  ACTIONS_OF(Page, OnClick_BuyItem)
  Ref<Object> lootItemStack;
  Ref<Text> valueLabel, discountLabel;
  Ref<UIShopItemTimer> timer;
  Ref<WebImage> backgroundImage;
  Ref<Text> titleLabel, descriptionLabel, priceLabel;
  Ref<Button> buyButton;
  Ref<Image> featuredImage;

  void InitializeWithItem(const PurchasesItem& item);  // before Show
  void PreparePage() override;
  void OnClick_BuyItem();
  void OnClick_Close() override;

  static std::string Discount(int value);  // of something worth so many times its price: 3 is "67%"

 private:
  void SetupTimer();
  engine::Routine task_ShowPrice();
  engine::Routine ParentItems(std::vector<SpecialOfferContents::Item> items);

  PurchasesItem item_;
  std::string price_;
  engine::Routine revealing_;
};

}  // namespace game
