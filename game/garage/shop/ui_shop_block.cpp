/*
 * Shows one block of the shop as rows of cards and exchanges its offers for others. Initialize and
 * a granted exchange both go through Fill, which copies the block, builds the cards and then sets
 * up button, price and timer. The player's gold, the timer and the last purchase all lead to
 * Reroll, and rerolling_ stays set from there until cb_Reroll has the answer.
 */
#include "game/garage/shop/ui_shop_block.h"

#include <algorithm>

#include "game/backend/data_asset_service.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/shop_rules.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/scene_databases.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/shop/daily_cards.h"
#include "game/garage/shop/purchase_box_popup.h"
#include "game/garage/shop/ui_shop_item.h"
#include "game/garage/shop/ui_shop_row_container.h"
#include "game/services/purchases_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(UIShopBlock);

namespace {

constexpr std::string_view kGold = KEY_CURRENCY_HARD;

}  // namespace

// Whoever closes the game over the last of the deals, or loses the answer to it, finds all of them sold.
void UIShopBlock::Initialize(const PurchasesBlock& block) {
  Fill(block);
  // Has to follow Fill, which counts the offers that are already gone. The check of rerolling_
  // keeps a second request from joining one still under way.
  if (!rerolling_ && IsSoldOut()) AutomaticRerollAfterAllItemsPurchased();
}

void UIShopBlock::Fill(const PurchasesBlock& block) {
  block_ = block;
  // The first offer's end stands for the whole block: the timer counts down to it, and
  // rerolledAfter_ is compared with it.
  if (!block_.items.empty()) block_.expirationTime = block_.items[0].expirationTime;
  titleLabel->text = LocalizationHelper::Find(block_.title);
  titleLabel->color = DataManager::PurchasesImageDatabase().FindColor(block_.title);
  Populate();
  SetupReroll();
}

// The deal for an ad is never shown here. With DailyDealFreeOffer on, the purchase deal is left
// out too and the rest stay as they are. Otherwise the purchase deal and the free box give way to
// the tutorial's deal, but only in the tutorial's block, while its flag is on and if the service
// has that item.
const PurchasesItem* UIShopBlock::Replacement(const PurchasesItem& item) const {
  if (item.id == DAILY_DEAL_AD_ID) return nullptr;
  if (Flags::IsFlagEnabled(Flags::DailyDealFreeOffer))  // then a deal is the free one
    return item.id == DAILY_DEAL_PURCHASE_ID ? nullptr : &item;
  if (item.id != DAILY_DEAL_PURCHASE_ID && item.id != UIShopSponsorBoxItem::FREE_BOX_ID) return &item;
  const bool taught =
      Flags::IsFlagEnabled(Flags::FTUEShopTutorialActive) && block_.id == FTUE_DAILY_DEALS_BLOCK_ID;
  const PurchasesItem* present = taught ? PurchasesService::FindItem(FTUE_DAILY_DEAL_PURCHASE_ID) : nullptr;
  return present ? present : &item;
}

// Builds everything anew, so the list and the count of sold offers start from nothing. Offers
// without a template or a replacement take up no column.
void UIShopBlock::Populate() {
  rows->DestroyChildren();
  shopItems_.clear();
  purchasedItemsCount_ = 0;
  int column = 0;
  UIShopRowContainer* row = nullptr;
  for (const PurchasesItem& listed : block_.items) {
    const std::string prefab = ShopTemplateDatabase::FindTemplate(listed.prefabId);
    if (prefab.empty()) continue;
    const PurchasesItem* item = Replacement(listed);
    if (!item) continue;
    // Counted only after both skips and for the item really shown, because IsSoldOut compares this
    // with the number of cards.
    if (ShopRules::IsGone(*item)) ++purchasedItemsCount_;
    if (column == 0) row = Object::Instantiate("shop/row", rows.Get()).Find<UIShopRowContainer>();
    Object& card = Object::Instantiate(prefab, &row->Content());
    auto& content = *card.Find<UIShopItem>();
    card.name = item->id;
    content.Initialize(*item);
    shopItems_.emplace_back(card);
    // Ordinary cards go through columns 0, 1, 2 and back to 0, so five of them make rows of three
    // and two. After a full-width card the next one opens a new row.
    column = content.fullWidth ? 0 : (column + 1) % kColumns;
  }
}

// Cards that are destroyed or inactive count as gone. A block without cards is hidden too, as
// none_of is true for an empty range.
void UIShopBlock::Refresh() {
  if (std::ranges::none_of(shopItems_, [](const Ref<Object>& card) { return card && card->IsActive(); }))
    object().SetActive(false);
}

// ---------------------------------------------------------------- other offers

int UIShopBlock::RerollPrice() const {
  const PriceMap* prices = DataAssetService::ShopRerollsConfiguration().GetPriceForReroll(block_.id);
  return prices ? prices->Get(kGold) : 0;
}

void UIShopBlock::SetupReroll() {
  PlayerData* player = PlayerDataService::PlayerData();
  // Switched off before the early return below, so that a block without offers or without rerolls
  // is not left with a running timer from before.
  timer->Activate(false);
  rerollObject->SetActive(block_.HasReroll() && player && player->CanRerollShopBlock(block_.id, block_));
  TellWhetherAnythingIsLeft();
  if (!block_.HasReroll() || block_.items.empty()) return;
  rerollLabel->text = LocalizationHelper::Find("SHOP_REROLL");
  rerollPriceLabel->text = std::to_string(RerollPrice());
  timer->Initialize(
      block_.expirationTime, [this] { AutomaticRerollAfterTimeExpired(); },
      LocalizationHelper::Find("SHOP_NEXT_REROLL"));
}

// Called by the cards too, when a purchase has ended. While an answer is awaited the notice stays
// hidden, because new offers may be on their way.
void UIShopBlock::TellWhetherAnythingIsLeft() {
  auto sells = [](const Ref<Object>& card) { return card && card->Find<UIShopItem>()->Sells(); };
  nothingLeft->SetActive(ShopRules::IsExhausted(block_) && !rerolling_ &&
                         std::ranges::none_of(shopItems_, sells));
}

void UIShopBlock::OnClick_Reroll() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (rerolling_ || !player) return;
  if (player->GetCurrency(kGold) < RerollPrice()) return MessageBoxPopup::TellNotEnough(kGold, "BUTTON_OK");
  auto* popup = PagesStack::Find<PurchaseBoxPopup>("POPUP_PURCHASE");
  if (!popup) return;
  // The block may be gone by the time the player answers, so the callback holds a Ref and tests
  // it.
  auto accepted = [self = Ref<UIShopBlock>(*this)] {
    if (self) self->cb_OnAcceptedPurchase();
  };
  popup->SetContentForReroll(std::to_string(RerollPrice()), true, accepted,
                             LocalizationHelper::Find("SHOP_REROLL"));
  popup->Show();
}

void UIShopBlock::cb_OnAcceptedPurchase() {
  // Asked again because the timer may have started a reroll while the popup was open; without this
  // the player would pay for a second one.
  if (rerolling_) return;
  PlayerDataService::PlayerData()->AdjustCurrency(kGold, -RerollPrice(), ItemSource::ShopReroll, "");
  Reroll(false, false);
  AnalyticsHit::RerollBought();
}

void UIShopBlock::AutomaticRerollAfterTimeExpired() {
  // Once for each end: offers that come back with the same one would be exchanged for ever.
  if (!block_.HasReroll() || std::exchange(rerolledAfter_, block_.expirationTime) == block_.expirationTime)
    return;
  Reroll(true, false);
  AnalyticsHit::RerollTimerRanOut();
}

void UIShopBlock::AutomaticRerollAfterAllItemsPurchased() {
  if (!block_.HasReroll()) return;
  Reroll(true, true);
  AnalyticsHit::RerollAllItemsBought();
}

// The test for an empty list matters: 0 sold of 0 cards would otherwise count as sold out and ask
// for new offers.
bool UIShopBlock::IsSoldOut() const {
  return !shopItems_.empty() && purchasedItemsCount_ == static_cast<int>(shopItems_.size());
}

// Expects one call for each card sold. With three cards the third call makes 3 == 3 and starts the
// reroll.
void UIShopBlock::IncreasePurchasedItemsCount() {
  ++purchasedItemsCount_;
  if (IsSoldOut()) AutomaticRerollAfterAllItemsPurchased();
}

// A paid reroll passes false for keepRerollCount and both automatic ones pass true; only the
// sold-out case sets increaseOffset. The flag is raised before the service is called, so that even
// an immediate answer finds it set and can clear it.
void UIShopBlock::Reroll(bool keepRerollCount, bool increaseOffset) {
  rerolling_ = true;
  // The BusyScope travels inside the callback and so lasts as long as that is kept.
  auto answered = [self = Ref<UIShopBlock>(*this), busy = BusyScope()](const PurchasesBlock* block) {
    if (self) self->cb_Reroll(block);
  };
  PurchasesService::Reroll(block_.id, answered, keepRerollCount, increaseOffset);
}

void UIShopBlock::cb_Reroll(const PurchasesBlock* block) {
  // Lowered first, because both ways out reach TellWhetherAnythingIsLeft, which shows nothing
  // while it is set.
  rerolling_ = false;
  UIObservables::Refresh();
  if (!block) {  // refused: he has got something meanwhile that would have come
    block_.tags.push_back(ShopRules::EXHAUSTED);
    return SetupReroll();
  }
  Fill(*block);  // which asks for no others, so that an empty shop is left in peace
  AnalyticsHit::RerollSuccess();
}

}  // namespace game
