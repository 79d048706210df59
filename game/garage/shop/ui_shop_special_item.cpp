/*
 * Fills a special offer's card from the item and the contents worked out of it, then handles its
 * purchase. The loot goes into two stacks, and either a featured picture or the ordinary icon is
 * shown. A click leads to the full-screen page where that can be used, otherwise to the base
 * class's purchase. A successful purchase hides the card and its row.
 */
#include "game/garage/shop/ui_shop_special_item.h"

#include "game/data/data_constants.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/shop/full_screen_offer_page.h"
#include "game/garage/shop/ui_shop_block.h"
#include "game/garage/shop/ui_shop_row_container.h"
#include "game/services/purchases_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(UIShopLootItem);
COMPONENT(UIShopSpecialItem);

void UIShopLootItem::SetContent(const SpecialOfferContents::Item& item) {
  const LootLook look = LootLook::Of(item.type);
  // The offer's own icon wins; the look of the loot type fills in when it names none.
  if (icon) icon->sprite = item.icon.empty() ? look.sprite : item.icon;
  lootAmount->text = item.amount;
  lootAmount->color = UIBank::FindColor(look.color);
  if (description) description->text = item.description;
}

void UIShopSpecialItem::Initialize(const PurchasesItem& item) {
  Offer(item);
  const SpecialOfferInfo info = item.specialOfferInfo.value_or(SpecialOfferInfo());
  ShowWebImage(backgroundImage, info.background);

  const SpecialOfferContents contents = SpecialOfferContents::Of(item, false);
  for (const Ref<Object>& stack : lootItemStacks) stack->DestroyChildren();
  // Indexes below 5 go to the first stack and the rest to the second: seven items split into five
  // and two, while exactly five leave the second hidden. Both stacks must be present.
  for (size_t i = 0; i < contents.items.size(); ++i) {
    Object& loot = Object::Instantiate("shop/loot", lootItemStacks[i < kFirstStack ? 0 : 1].Get());
    loot.Find<UIShopLootItem>()->SetContent(contents.items[i]);
  }
  lootItemStacks[1]->SetActive(contents.items.size() > kFirstStack);
  valueLabel->object().Parent()->SetActive(info.value > 0);
  valueLabel->text = LocalizationHelper::Format("SHOP_VALUE", {std::to_string(info.value)});
  face().titleLabel->text = contents.Title(item);
  face().descriptionLabel->text = LocalizationHelper::Find(info.description);
  // Other offers, and sets without a picture, get an empty sprite here and so fall back to the
  // ordinary icon below.
  featuredImage->sprite = info.subType == SPECIAL_OFFER_BIKE_SET     ? contents.bikeImage
                          : info.subType == SPECIAL_OFFER_MENTOR_SET ? contents.mentorImage
                                                                     : "";
  featuredImage->object().SetActive(!featuredImage->sprite.empty());
  if (featuredImage->sprite.empty()) SetupIcon();
  face().itemImage->object().SetActive(featuredImage->sprite.empty());

  AnalyticsHit::SpecialOfferShown(item.IapId(), item.id);
}

void UIShopSpecialItem::OnClick_BuyItem() {
  auto* page = PagesStack::Find<FullScreenOfferPage>("FULL_SCREEN_SPECIAL_OFFER");
  if (!page || !Flags::IsFlagEnabled(Flags::FullScreenOffers)) return UIShopItem::OnClick_BuyItem();
  page->InitializeWithItem(shopItem);
  page->Show();
}

void UIShopSpecialItem::OnPurchaseEnded() {
  // After a failure the card stays, so the offer can still be bought.
  if (PurchasesService::LastPurchaseFailed()) return;
  object().SetActive(false);
  if (auto* row = object().FindInParents<UIShopRowContainer>()) row->object().SetActive(false);
  if (auto* block = object().FindInParents<UIShopBlock>()) block->Refresh();
  PurchasesService::RefreshShopData();
}

}  // namespace game
