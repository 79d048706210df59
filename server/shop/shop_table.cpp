/*
 * Turns the shop's content into offers that are ready to sell, and finds them again by id. Read
 * first lets a shelf that names a kind of goods grow its offers from the game's tables, then works
 * out price, card, type and behaviour, also for those just made. The current data context must
 * have its tables by then. The lookups return pointers into the table, which hold only while it
 * lives and its lists stay unchanged.
 */
#include "server/shop/shop_table.h"

#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/tables.h"
#include "platform/store/products/store_product_list.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

using Offer = ShopTable::Offer;
using Shelf = ShopTable::Shelf;
using game::LootboxPurchase;

const game::Tables& Tables() { return *game::DataContext::Current().tables; }

// What the game may hand out from its own copy of the offer: fixed amounts that both sides add alike.
bool IsPlain(const LootboxPurchase& contents) {
  // With the three plain kinds taken away, whatever still differs from an empty purchase in the
  // JSON makes the offer need a claim. Boosters alone are plain; boosters with a bike skin aren't.
  LootboxPurchase others = contents;
  others.currencies.clear();
  others.techPoints.clear();
  others.boosters = {};
  return engine::ToJson(others) == engine::ToJson(LootboxPurchase());
}

void SetPrice(Offer& offer) {
  game::PurchasesItem::PriceData& price = offer.priceData;
  price.type = !offer.product.empty() ? game::KEY_PURCHASETYPE_REAL_MONEY
               : offer.video          ? game::KEY_PURCHASETYPE_WATCH_AD
                                      : game::KEY_PURCHASETYPE_FREE;
  price.currencyKey = offer.product;
  if (const platform::StoreProductInfo* product = platform::StoreProductInfo::Find(offer.product))
    price.IAPAppStorePriceTier = product->tier;
  else if (!offer.product.empty())
    throw UnknownReward("the store has no product '" + offer.product + "'");
  // Without a price map the type chosen above stands. With one, the record is replaced whole
  // below, product key and tier included.
  if (offer.price.empty()) return;
  const auto& [key, amount] = *offer.price.begin();
  bool points = game::TechTreeData::Find(key);
  if (!points && !IsKnown(Goods::Currency, key)) throw UnknownReward(offer.id + " costs '" + key + "'");
  price = {.type = points ? game::KEY_CURRENCY_TECH_POINTS : game::KEY_CURRENCY,
           .currencyKey = key,
           .priceUnitValue = amount};
}

void Complete(Offer& offer, const Shelf& shelf) {
  offer.prefabId = shelf.card;
  offer.type = shelf.type.empty() ? game::SHOP_ITEM_TYPE_GENERIC : shelf.type;
  SetPrice(offer);
  offer.behaviour.needClaimRequest = !offer.product.empty() || !IsPlain(offer.contents);
  offer.behaviour.showLootbox = !offer.lootBoxVisual.empty();
}

struct Ware {
  std::string id, kind;  // the kind chooses the price
};

std::vector<Ware> WaresOf(Goods goods) {
  std::vector<Ware> wares;
  // NewAccount unlocks the group START for each new player, so there is nothing to sell in it.
  if (goods == Goods::Clothing)
    for (const game::ClothingData& item : Tables().clothing->clothing)
      if (item.Group() != game::ClothingData::ClothingGroup::Deprecated && item.unlockGroup != "START")
        wares.push_back({item.id, item.group});
  // The kind is the bike's tier as text, because the shelf's prices have text for keys.
  if (goods == Goods::Skin)
    for (const game::BikeSkinData& skin : *Tables().bikeSkins)
      if (const game::BikeData* bike = game::BikeData::Find(skin.bikeId);
          bike && bike->TechTree() && !skin.defaultSkin)
        wares.push_back({skin.id, std::to_string(bike->tier)});
  if (goods == Goods::Trail)
    for (const game::TrailEffectData& trail : Tables().trailEffects->trailEffects)
      if (trail.id != "DISABLED") wares.push_back({trail.id, ""});
  if (goods == Goods::VictoryAnimation)
    for (const game::VictoryAnimationData& animation : Tables().victoryAnimations->victoryAnimations)
      wares.push_back({animation.id, ""});
  return wares;
}

void FillWithWares(Shelf& shelf) {
  // Copied before the list is cleared, which destroys the first offer.
  const Offer pattern = shelf.offers.empty() ? Offer() : shelf.offers[0];
  shelf.offers.clear();
  for (const Ware& ware : WaresOf(*shelf.goods)) {
    Offer offer = pattern;
    offer.id += "." + ware.id;
    // With prices {"2": 300, "": 200} a skin for a bike of tier 2 costs 300 and one of tier 3
    // costs 200. Without the entry "" the latter would cost 0.
    offer.price[game::KEY_CURRENCY_STORE_TOKENS] = shelf.prices.Get(ware.kind, shelf.prices.Get("", 0));
    offer.limit = 1;
    // The last case takes whatever isn't named before it. Only victory animations get there, since
    // WaresOf returns nothing for other goods; a new kind needs a place in both.
    LootboxPurchase::Item item{ware.id};
    (shelf.goods == Goods::Clothing ? offer.contents.gear
     : shelf.goods == Goods::Skin   ? offer.contents.bikeSkin
     : shelf.goods == Goods::Trail  ? offer.contents.trailEffect
                                    : offer.contents.victoryAnimation) = item;
    shelf.offers.push_back(std::move(offer));
  }
}

}  // namespace

ShopTable ShopTable::Read(const std::filesystem::path& content) {
  auto table = ReadServerTable<ShopTable>(content, "shop");
  for (Block& block : table.blocks)
    for (Shelf& shelf : block.shelves) {
      if (shelf.goods) FillWithWares(shelf);
      for (Offer& offer : shelf.offers) Complete(offer, shelf);
    }
  return table;
}

const ShopTable::Block* ShopTable::FindBlock(std::string_view id) const { return game::FindById(blocks, id); }

// The first match in table order wins. Offers without a product are compared by id alone, or an
// empty search text would find one of them.
const Offer* ShopTable::FindOffer(std::string_view idOrProduct) const {
  for (const Block& block : blocks)
    for (const Shelf& shelf : block.shelves)
      for (const Offer& offer : shelf.offers)
        if (offer.id == idOrProduct || (!offer.product.empty() && offer.product == idOrProduct))
          return &offer;
  return nullptr;
}

}  // namespace server
