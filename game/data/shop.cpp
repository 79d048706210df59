/*
 * Searches the shop's offers and reroll rules by id, and decides whether another reroll is
 * allowed.
 */
#include "game/data/shop.h"

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/tables.h"

namespace game {

// Works on a copy, so the purchase keeps its own skins and trails.
LootboxReward LootboxPurchase::GetAsLootboxReward() const {
  LootboxReward reward = *this;
  reward.bikeSkins.clear();  // skins and trails come with the server's answer
  reward.trailEffects.clear();
  return reward;
}

const PurchasesItem* PurchasesData::FindItemById(std::string_view id) const {
  for (const PurchasesBlock& block : blocks)
    if (const PurchasesItem* item = FindById(block.items, id)) return item;
  return nullptr;
}

int ShopRerollsConfiguration::GetRerollMaxRetries(std::string_view id) const {
  const ShopRerollData* reroll = FindById(rerolls, id);
  return reroll ? reroll->retries : 0;
}

const PriceMap* ShopRerollsConfiguration::GetPriceForReroll(std::string_view id) const {
  const ShopRerollData* reroll = FindById(rerolls, id);
  return reroll ? &reroll->price : nullptr;
}

// Asking can change the state: at or past nextExpirationTime the call moves it on by 86400 seconds
// before it looks at the count.
bool ShopRerollState::CanReroll(std::string_view id) {
  constexpr int64_t kDay = 86400;
  int64_t now = DataContext::Current().Now();
  if (now >= nextExpirationTime) nextExpirationTime += kDay;
  if (now >= nextExpirationTime) return false;
  // An id without an entry has 0 retries, so it is refused even at a count of 0.
  return rerollCount < DataContext::Current().tables->shopRerolls->GetRerollMaxRetries(id);
}

}  // namespace game
