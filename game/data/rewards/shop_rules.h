#pragma once

#include "game/data/rewards/shop.h"

namespace game {

// What the shop's screens and the server must see alike when a block gets other offers.
struct ShopRules {
  // Tag of a block that has no other offer for each of those it shows. Nobody can pay for new ones then.
  static constexpr const char* EXHAUSTED = "EXHAUSTED";
  static bool IsExhausted(const PurchasesBlock& block);
  // Nothing is to be had here any more. The sponsor's crate is never what new offers wait for.
  static bool IsGone(const PurchasesItem& item);
};

}  // namespace game
