#pragma once

#include "server/calendar/calendar.h"
#include "server/requests/request.h"
#include "server/shop/shop_table.h"

namespace server {

// What one player finds in the shop today. Blocks with a period are filled for him when it begins, and again
// by a reroll; he sees the same offers until then, however often he asks.
class Catalogue {
 public:
  Catalogue(Request& request, const ShopTable& table);  // settles what has ended

  game::PurchasesData All();
  game::PurchasesBlock BlockOf(const ShopTable::Block& block);
  std::optional<game::PurchasesItem> Find(std::string_view offerId);  // none when it isn't on sale for him
  // Also what lies on no shelf today, for somebody who has paid already: as it was when he saw it.
  game::PurchasesItem ItemOf(const ShopTable::Offer& offer, int64_t seen);

  void NoteSale(const ShopTable::Offer& offer, int64_t seen);
  void Redraw(const ShopTable::Block& block);  // shelves with nothing else stay as they are

 private:
  struct Stock {
    using Tokens = engine::OrderedMap<std::string, engine::OrderedMap<std::string, int>>;
    FIELDS(Stock, period, shown, seen, sold, tokens, tokensBefore)
    Bookmark period;
    std::vector<std::string> shown;             // of the shelves that show only some
    std::vector<std::string> seen;              // offered in this period: nobody pays to see them again
    engine::OrderedMap<std::string, int> sold;  // in this period
    Tokens tokens;                              // drawn in advance, by offer
    Tokens tokensBefore;                        // of the period before: some have paid, and get them late
  };
  struct Customer {
    FIELDS(Customer, blocks, once, draws)
    engine::OrderedMap<std::string, Stock> blocks;
    std::vector<std::string> once;  // offers that he can't have again
    int64_t draws = 0;
  };

  bool Suits(const ShopTable::Shelf& shelf, const ShopTable::Offer& offer) const;
  bool IsShown(const ShopTable::Shelf& shelf, const ShopTable::Offer& offer, const Stock& stock) const;
  bool IsExhausted(const ShopTable::Block& block, const Stock& stock) const;
  bool LacksPaint(const ShopTable::Block& block, const Stock& stock) const;
  void Draw(const ShopTable::Block& block, bool all);
  void DrawTokens(const ShopTable::Offer& offer, Stock& stock);
  bool HasEnded(const ShopTable::Block& block, int64_t seen) const;  // the period in which he saw it
  const ShopTable::Block* HomeOf(const ShopTable::Offer& offer) const;
  Stock& StockOf(const ShopTable::Block& block) {
    return block.days > 0 ? customer_.blocks[block.id] : always_;
  }

  Request& request_;
  const ShopTable& table_;
  Customer& customer_;
  Stock always_;  // of blocks without a period: nothing to remember
};

}  // namespace server
