#pragma once

#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/rewards/shop.h"
#include "game/garage/shop/ui_shop_item_timer.h"

namespace game {

// A titled part of the shop with its cards in rows of three. Some can be filled with other offers: for gold,
// when their time is up, and when everything is sold.
class UIShopBlock : public engine::Component, public engine::ActionTarget {
 public:
  static constexpr int kColumns = 3;
  FIELDS(UIShopBlock, titleLabel, rows, rerollObject, timer, rerollLabel, rerollPriceLabel, nothingLeft)
  ACTIONS(OnClick_Reroll)
  Ref<Text> titleLabel;
  Ref<Object> rows, rerollObject;
  Ref<UIShopItemTimer> timer;
  Ref<Text> rerollLabel, rerollPriceLabel;
  Ref<Object> nothingLeft;  // says so

  const std::string& BlockId() const { return block_.id; }
  void Initialize(const PurchasesBlock& block);
  void Refresh();  // gone with its last card
  void IncreasePurchasedItemsCount();
  void TellWhetherAnythingIsLeft();
  void OnClick_Reroll();

 private:
  void Fill(const PurchasesBlock& block);
  void Populate();
  bool IsSoldOut() const;
  // What is shown for it; null when another place shows it.
  const PurchasesItem* Replacement(const PurchasesItem& item) const;
  void SetupReroll();
  int RerollPrice() const;
  void cb_OnAcceptedPurchase();
  void AutomaticRerollAfterTimeExpired();
  void AutomaticRerollAfterAllItemsPurchased();
  void Reroll(bool keepRerollCount, bool increaseOffset);
  void cb_Reroll(const PurchasesBlock* block);

  PurchasesBlock block_;
  std::vector<Ref<Object>> shopItems_;
  int purchasedItemsCount_ = 0;
  bool rerolling_ = false;
  int64_t rerolledAfter_ = 0;  // the end of offers that it has asked others for
};

}  // namespace game
