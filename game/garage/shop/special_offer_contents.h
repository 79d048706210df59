#pragma once

#include <string>
#include <vector>

#include "game/data/rewards/shop.h"

namespace game {

enum class LootItemType {
  MentorToken,
  Cash,
  Gold,
  Evopart,
  BoosterCash,
  BoosterTech,
  Fuel,
  RankToken,
  Chain
};

// What a special offer consists of, as its card and its page list it.
struct SpecialOfferContents {
  struct Item {
    LootItemType type;
    std::string amount;       // shortened
    std::string description;  // whom or what it is for, or what it is
    std::string infoText;
    std::string image;  // of a mentor, a bike or a bundle
    std::string icon;   // of a mentor; others have their kind's
  };
  std::vector<Item> items;
  std::string mentorName, mentorImage, bikeName, bikeImage;  // the featured ones

  // With `each`, every mentor and bike has an entry of its own; otherwise all tokens of a kind are one.
  static SpecialOfferContents Of(const PurchasesItem& offer, bool each);
  std::string Title(const PurchasesItem& offer) const;
};

// How each kind of loot is pictured.
struct LootLook {
  std::string sprite, color;  // an icon, and its id in the bank
  static LootLook Of(LootItemType type);
};

}  // namespace game
