/*
 * Judges from a block's tags and an offer's state whether there is anything left to get.
 */
#include "game/data/rewards/shop_rules.h"

#include "game/data/find.h"

namespace game {

bool ShopRules::IsExhausted(const PurchasesBlock& block) { return Contains(block.tags, EXHAUSTED); }

bool ShopRules::IsGone(const PurchasesItem& item) {
  return item.purchased || item.maxedOut || item.PurchaseType() == PurchasesItem::Type::FreeDailySponsorBox;
}

}  // namespace game
