/*
 * Answers the questions that screens ask about shop offers: what kind an offer is, how it is paid
 * for, whether the current player can pay, and which offers a tab or the main menu should present.
 * The kinds are worked out from the strings in the data on each call, and an unknown string
 * becomes Undefined. The searches of PurchasesData hand out pointers into its blocks, so these
 * must not be kept across ReplaceBlock or any other change to the blocks. The reroll limits come
 * from the tables of the current DataContext.
 */
#include "game/data/rewards/shop.h"

#include <utility>

#include "engine/core/build_settings.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/tables.h"

namespace game {

LootboxReward LootboxPurchase::GetAsLootboxReward() const {
  // Copying into the base type leaves behind the goods that only LootboxPurchase has, such as
  // tokens and gear. The offer itself stays unchanged.
  LootboxReward reward = *this;
  reward.bikeSkins.clear();  // skins and trails come with the server's answer
  reward.trailEffects.clear();
  return reward;
}

PurchasesItem::Type PurchasesItem::PurchaseType() const {
  // Built on the first call and kept. The keys are views that own no text, so the constants behind
  // them must live as long as the table.
  static const engine::OrderedMap<std::string_view, Type> kTypes = {
      {SHOP_ITEM_TYPE_SPECIAL_OFFER, Type::SpecialOffer},
      {SHOP_ITEM_TYPE_DAILY_DEAL, Type::DailyDeal},
      {SHOP_ITEM_TYPE_FREE_DAILY_SPONSOR_BOX, Type::FreeDailySponsorBox},
      {SHOP_ITEM_TYPE_SUBSCRIPTION, Type::Subscription},
      {SHOP_ITEM_TYPE_GENERIC, Type::Generic}};
  return kTypes.Get(type, Type::Undefined);
}

PurchasesItem::PriceTypeEnum PurchasesItem::PriceType() const {
  using enum PriceTypeEnum;
  static const engine::OrderedMap<std::string_view, PriceTypeEnum> kTypes = {
      {KEY_PURCHASETYPE_REAL_MONEY, RealMoney},
      {KEY_CURRENCY, Currency},
      {KEY_CURRENCY_TECH_POINTS, TechPoints},
      {KEY_PURCHASETYPE_FREE, Free},
      {KEY_PURCHASETYPE_WATCH_AD, Ad}};
  return kTypes.Get(priceData.type, Undefined);
}

// The two flags are independent: needClaimRequest decides whether the goods wait for the backend,
// showLootbox whether a box is shown. With both set the result is LootboxAfterBackendResponse.
PurchasesItem::OutputType PurchasesItem::PurchaseOutputType() const {
  if (!behaviour.needClaimRequest) return behaviour.showLootbox ? OutputType::Lootbox : OutputType::Direct;
  return behaviour.showLootbox ? OutputType::LootboxAfterBackendResponse
                               : OutputType::DirectAfterBackendResponse;
}

bool PurchasesItem::CanAfford() const {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return false;
  if (PriceType() == PriceTypeEnum::Currency)
    return player->GetCurrency(priceData.currencyKey) >= priceData.priceUnitValue;
  // Real money, ads and free offers have no balance to check here and count as affordable; an
  // unknown price type doesn't. For tech points, currencyKey names the tech tree whose points pay.
  if (PriceType() != PriceTypeEnum::TechPoints) return PriceType() != PriceTypeEnum::Undefined;
  const TechTreeTrack* tree = player->techTrees.Find(priceData.currencyKey);
  return tree && tree->techPoints >= priceData.priceUnitValue;
}

// What remains is daily deals, generic offers and offers of unknown type, and of these not the
// ones that cost real money, are free or contain a bike skin.
bool PurchasesItem::ShowPurchasePopup() const {
  Type kind = PurchaseType();
  if (kind == Type::SpecialOffer || kind == Type::FreeDailySponsorBox || kind == Type::Subscription)
    return false;
  return PriceType() != PriceTypeEnum::RealMoney && PriceType() != PriceTypeEnum::Free && !contents.bikeSkin;
}

// A sprite that is already set wins. The picture of a daily deal is worked out anew on each call,
// while one found by icon is stored in the mutable field, which is why a const method can write
// it.
std::string PurchasesItem::PurchasePopupSprite() const {
  if (!purchasePopupSprite.empty()) return purchasePopupSprite;
  if (PurchaseType() == Type::DailyDeal && !contents.convertableRewards.Empty())
    return contents.DailyDealConfig().imageSprite;
  return purchasePopupSprite = DataManager::PurchasesImageDatabase().FindSprite(icon);
}

// For a real-money offer currencyKey holds the product's name: "app.id" and "gold_1" give
// "app.id.gold_1".
std::string PurchasesItem::IapId() const {
  return engine::BuildSettings::Get("applicationId") + "." + priceData.currencyKey;
}

bool PurchasesBlock::HasReroll() const { return Contains(tags, "REROLL"); }

PurchasesItem* PurchasesData::FindItemById(std::string_view id) {
  // as_const picks the const overload; without it this method would call itself without end. The
  // cast only takes back the const added here.
  return const_cast<PurchasesItem*>(std::as_const(*this).FindItemById(id));
}

// Without a tab the items of all blocks are returned, those of hidden blocks included.
std::vector<PurchasesItem*> PurchasesData::FindAllItems(std::optional<std::string_view> tabId) {
  std::vector<PurchasesItem*> found;
  for (PurchasesBlock& block : blocks)
    if (!tabId || block.tab == *tabId)
      for (PurchasesItem& item : block.items) found.push_back(&item);
  return found;
}

std::vector<PurchasesItem*> PurchasesData::FindRealMoneyItems() {
  std::vector<PurchasesItem*> found = FindAllItems();
  std::erase_if(found,
                [](auto* item) { return item->PriceType() != PurchasesItem::PriceTypeEnum::RealMoney; });
  return found;
}

std::vector<PurchasesItem*> PurchasesData::FindMainMenuTriggerItems() {
  std::vector<PurchasesItem*> found = FindAllItems();
  std::erase_if(found, [](auto* item) { return !item->triggerAtMainMenu; });
  return found;
}

PurchasesItem* PurchasesData::GetMainMenuTriggerItem() {
  // The list is made once and holds ids, not pointers, because ReplaceBlock may overwrite the
  // items between calls. With ids A, B and C where B has gone, the calls return A, then C, then
  // null.
  if (!mainMenuTriggerItems) {
    std::vector<std::string> ids;
    for (const PurchasesItem* item : FindMainMenuTriggerItems()) ids.push_back(item->id);
    // The list stays unset here, so a later call looks again. Once made, an emptied list stays set
    // and nothing is presented twice.
    if (ids.empty()) return nullptr;
    mainMenuTriggerItems = std::move(ids);
  }
  // An offer that a reroll has taken away meanwhile is passed over.
  PurchasesItem* next = nullptr;
  while (!next && !mainMenuTriggerItems->empty()) {
    next = FindItemById(mainMenuTriggerItems->front());
    mainMenuTriggerItems->erase(mainMenuTriggerItems->begin());
  }
  return next;
}

// An id that no block has changes nothing.
void PurchasesData::ReplaceBlock(const PurchasesBlock& block) {
  for (PurchasesBlock& held : blocks)
    if (held.id == block.id) held = block;
}

const PurchasesItem* PurchasesData::FindItemById(std::string_view id) const {
  for (const PurchasesBlock& block : blocks)
    if (const PurchasesItem* item = FindById(block.items, id)) return item;
  return nullptr;
}

int ShopRerollsConfiguration::GetRerollMaxRetries(std::string_view id) const {
  const ShopRerollData* reroll = FindById(rerolls, id);
  // An unknown id allows no rerolls, so CanReroll refuses it.
  return reroll ? reroll->retries : 0;
}

const PriceMap* ShopRerollsConfiguration::GetPriceForReroll(std::string_view id) const {
  const ShopRerollData* reroll = FindById(rerolls, id);
  return reroll ? &reroll->price : nullptr;
}

bool ShopRerollState::CanReroll(std::string_view id) {
  constexpr int64_t kDay = 86400;
  int64_t now = DataContext::Current().Now();
  if (now >= nextExpirationTime) nextExpirationTime += kDay;
  if (now >= nextExpirationTime) return false;
  // The count must be below the limit: with 3 retries, counts of 0, 1 and 2 still pass.
  return rerollCount < DataContext::Current().tables->shopRerolls->GetRerollMaxRetries(id);
}

}  // namespace game
