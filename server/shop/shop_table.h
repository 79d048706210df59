#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "game/data/data_constants.h"
#include "game/data/rewards/shop.h"
#include "server/rewards/goods.h"

namespace server {

// content/server/shop.json: everything that is ever sold, by block and shelf.
struct ShopTable {
  // As the game sees it; its price and behaviour follow from the fields here.
  struct Offer : game::PurchasesItem {
    FIELDS_OF(Offer, game::PurchasesItem, price, product, video, limit, once, growing)
    game::PriceMap price;  // one currency, or the tech points of one tree; free without any
    std::string product;   // in the device's store: costs real money
    bool video = false;    // costs a rewarded video
    int limit = 0;         // purchases in one period of its block; 0: as many as he likes
    bool once = false;     // in a player's life
    bool growing = false;  // cash and tech points grow with the tier of his best bike
  };

  struct Shelf {
    FIELDS(Shelf, show, stays, card, type, goods, ofOwnBikes, prices, offers)
    int show = 0;            // so many at a time, drawn for the player; 0: all of them
    bool stays = false;      // rerolls leave it alone
    std::string card, type;  // of all its offers
    // Each thing of this kind in the game's tables becomes an offer like the first one here.
    std::optional<Goods> goods;
    bool ofOwnBikes = true;  // paint jobs: for his bikes, or for those that he could have next
    engine::OrderedMap<std::string, int> prices;  // in store tokens, by slot or bike tier; "" for all others
    std::vector<Offer> offers;
  };

  struct Block {
    FIELDS(Block, id, title, tab, hidden, days, reroll, shelves)
    std::string id, title, tab = game::SHOP_TAB_NORMAL;
    bool hidden = false;
    int days = 0;         // after which it is filled anew; 0: its offers are always there
    bool reroll = false;  // table shop_rerolls has the price
    std::vector<Shelf> shelves;
  };

  FIELDS(ShopTable, blocks)
  std::vector<Block> blocks;

  // Complete, with the goods of the game's tables. Throws when an offer names what doesn't exist.
  static ShopTable Read(const std::filesystem::path& content);

  const Block* FindBlock(std::string_view id) const;
  const Offer* FindOffer(std::string_view idOrProduct) const;
};

}  // namespace server
