#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/bikes/bike_skins.h"

namespace game {

class SkinPurchaseWidget;
class SkinSelectorPanel;

// Buys a paint job for one of the currencies it is sold for.
class SkinPurchaseButton : public engine::Component, public engine::ActionTarget {
 public:
  using PurchaseMode = BikeSkinData::PurchaseMode;
  FIELDS(SkinPurchaseButton, priceSymbol, priceLabel, shakeAnimator, discountArea, discountLabel)
  ACTIONS(OnClick)
  Ref<Image> priceSymbol;
  Ref<Text> priceLabel, discountLabel;
  Ref<Animator> shakeAnimator;
  Ref<Object> discountArea;

  void SetContent(const BikeSkinData& skin, PurchaseMode mode);
  void OnClick();

 private:
  PurchaseMode purchaseMode_ = PurchaseMode::Undefined;
};

// Offers a paint job that the player doesn't have: for gold, for store tokens, or for either.
class SkinPurchaseWidget : public engine::Component {
 public:
  using PurchaseMode = BikeSkinData::PurchaseMode;
  FIELDS(SkinPurchaseWidget, tokensButton, orLabel, goldButton)
  Ref<SkinPurchaseButton> tokensButton, goldButton;
  Ref<Object> orLabel;  // between the two

  void Initialize(const BikeSkinData* skin, SkinSelectorPanel& panel);
  void SetContent(const BikeSkinData* skin);
  // False when the player can't pay.
  bool PurchaseSkin(PurchaseMode mode);

 private:
  const BikeSkinData* skinData_ = nullptr;
  Ref<SkinSelectorPanel> skinSelectorPanel_;
};

}  // namespace game
