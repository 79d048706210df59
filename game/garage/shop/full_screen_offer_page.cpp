/*
 * Fills a page with one special offer and a list of its goods, where touching a row unfolds its
 * explanation and folds the others. InitializeWithItem has to store the item before PreparePage,
 * which sets texts, pictures and timer at once and leaves the price and the rows to routines.
 * Buying closes the page and passes the item on with the price that was shown.
 */
#include "game/garage/shop/full_screen_offer_page.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/data_constants.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/purchases_service.h"
#include "game/ui/page_manager.h"

namespace game {

COMPONENT(UIShopLootItemFS);
COMPONENT(FullScreenOfferPage);

// ---------------------------------------------------------------- one kind of goods

void UIShopLootItemFS::SetContent(const SpecialOfferContents::Item& item) {
  UIShopLootItem::SetContent(item);
  infoText->text = item.infoText;
  image->object().SetActive(!item.image.empty());
  image->sprite = item.image;
}

void UIShopLootItemFS::OnClick_MoreInfo() {
  if (open_) return Collapse();
  // This row is among those collapsed, but as it is closed, Collapse does nothing to it.
  for (auto* other : object().Parent()->FindAllInChildren<UIShopLootItemFS>()) other->Collapse();
  Open(true);
}

void UIShopLootItemFS::Collapse() {
  if (open_) Open(false);
}

void UIShopLootItemFS::Open(bool open) {
  open_ = open;
  buttonArrow->SetLocalRotation(Quat::Euler({0, 0, open ? 0.0f : 90.0f}));
  infoText->color = lootAmount->color;
  // The old movement is stopped first, or two routines would set the height by turns.
  scaling_.Stop();
  scaling_ = task_scaleSpacer(open ? SIZE_OPEN : SIZE_CLOSED, open ? 1 : 0);
}

Routine UIShopLootItemFS::task_scaleSpacer(float size, float alpha) {
  // Starts from where the row is now, so a touch in mid-movement causes no jump. Halfway between
  // 58 and 200 it is 129 high, and closing then goes from 129 to 58 in the full time.
  const float startSize = layoutElement->preferredHeight, startAlpha = canvasGroup->alpha;
  for (float elapsed = 0; elapsed < INFO_SCALE_TIME; elapsed += Time::unscaledDelta) {
    // Clamped, so a curve that swings past its ends can't take the row beyond its two sizes.
    const float part = std::clamp(scaleCurve.Evaluate(elapsed / INFO_SCALE_TIME), 0.0f, 1.0f);
    layoutElement->preferredHeight = Lerp(startSize, size, part);
    canvasGroup->alpha = Lerp(startAlpha, alpha, part);
    co_await NextFrame();
  }
  // Sets the exact end, which the last step in the loop needn't have reached.
  layoutElement->preferredHeight = size;
  canvasGroup->alpha = alpha;
}

// ---------------------------------------------------------------- the page

std::string FullScreenOfferPage::Discount(int value) { return Percent((value - 1.0) / value); }

void FullScreenOfferPage::InitializeWithItem(const PurchasesItem& item) { item_ = item; }

void FullScreenOfferPage::PreparePage() {
  const SpecialOfferInfo info = item_.specialOfferInfo.value_or(SpecialOfferInfo());
  const SpecialOfferContents contents = SpecialOfferContents::Of(item_, true);
  ShowWebImage(backgroundImage, info.background);

  valueLabel->object().Parent()->SetActive(info.value > 0);
  // Worth its price exactly, a value of 1, would be a discount of nothing, so that label needs
  // more than 1. A value of 4 gives 3 / 4, or 75 percent off.
  discountLabel->object().Parent()->SetActive(info.value > 1);
  valueLabel->text = LocalizationHelper::Format("SHOP_VALUE", {std::to_string(info.value)});
  // Discount divides by the value, so 0 must not get there.
  if (info.value > 0) discountLabel->text = "-" + Discount(info.value);
  titleLabel->text = contents.Title(item_);
  descriptionLabel->text = LocalizationHelper::Find(info.description);
  const std::string featured = info.subType == SPECIAL_OFFER_BIKE_SET     ? contents.bikeImage
                               : info.subType == SPECIAL_OFFER_MENTOR_SET ? contents.mentorImage
                                                                          : "";
  featuredImage->sprite =
      featured.empty() ? DataManager::PurchasesImageDatabase().FindSprite(item_.icon) : featured;
  task_ShowPrice();
  // If the page is prepared again while rows still appear, the old routine would go on adding its
  // own to the new list.
  revealing_.Stop();
  revealing_ = ParentItems(contents.items);
  SetupTimer();
}

void FullScreenOfferPage::SetupTimer() {
  // An expiration time of 0 means that the offer has no end; otherwise the page closes when the
  // time is up.
  if (item_.expirationTime == 0) return timer->Activate(false);
  timer->Initialize(item_.expirationTime, [this] { OnClick_Close(); });
}

Routine FullScreenOfferPage::task_ShowPrice() {
  // Locked until the price is there, because OnClick_BuyItem hands price_ to the purchase handler.
  buyButton->interactable = false;
  priceLabel->text = "...";
  co_await Until(PurchasesService::Initialized);
  price_ = priceLabel->text = PurchasesService::GetRealMoneyPrice(item_.priceData.currencyKey);
  buyButton->interactable = true;
}

// One after the other.
Routine FullScreenOfferPage::ParentItems(std::vector<SpecialOfferContents::Item> items) {
  constexpr float kPause = 0.05f;  // seconds
  lootItemStack->DestroyChildren();
  // The list is the routine's own, since the contents in PreparePage are gone after the first
  // pause.
  for (const SpecialOfferContents::Item& item : items) {
    Object::Instantiate("shop/loot-row", lootItemStack.Get()).Find<UIShopLootItemFS>()->SetContent(item);
    co_await Seconds(kPause);
  }
}

void FullScreenOfferPage::OnClick_BuyItem() {
  OnClick_Close();
  PurchasesService::PurchaseHandler().BuyItem(item_, price_);
}

void FullScreenOfferPage::OnClick_Close() {
  // The timer calls this too, perhaps with another page on top, which would be closed in place of
  // this one.
  if (PageManager::IsTopmostPageOfId(PageId())) PageManager::CloseOverlay();
}

}  // namespace game
