#include <cstdlib>

#include "game/data/bikes/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/rewards/shop_rules.h"
#include "game/data/tables.h"
#include "platform/store/products/store_product_list.h"
#include "platform/store/products/store_receipt.h"
#include "server/rewards/reward_book.h"
#include "server/shop/catalogue.h"
#include "server/storage/account.h"
#include "server/storage/database.h"
#include "server/subjects/subject.h"

// The shop: who may buy what, and for how much. A purchase that the game shows step by step is paid at once
// and waits among the player's unfinished ones until the game has shown it; then its goods are booked.
namespace server {

namespace {

using game::PurchaseResponse;
using game::PurchasesItem;
using Price = PurchasesItem::PriceTypeEnum;

class Shop : public Subject {
 public:
  explicit Shop(const std::filesystem::path& content) : table(ShopTable::Read(content)) {}

  std::vector<Route> Routes() const override;
  // Paint jobs cost less in the garage while the shop offers them.
  void CatchUp(Request& request) override {
    Catalogue(request, table);  // fills the shelves that are due
    onSale_.reset();
    game::DataContext::Current().shop = [this, &request] {
      if (!onSale_) onSale_ = Catalogue(request, table).All();
      return &*onSale_;
    };
  }

  // A receipt stays used, without a name.
  void Forget(const Request& request) override {
    constexpr int64_t kNobody = 0;
    request.database->Run("UPDATE receipts SET player = ?2, purchase = '' WHERE player = ?1",
                          request.playerId, kNobody);
  }

  const ShopTable table;

 private:
  std::optional<game::PurchasesData> onSale_;  // for the player who is being served, once somebody asks
};

const ShopTable& TableOf(const Request& request) { return request.subjects->Get<Shop>().table; }

Answer Stores(Request&) { return Json(*game::DataContext::Current().Shop()); }

Answer Products(Request& request) {
  std::vector<std::string> products;
  for (const ShopTable::Block& block : TableOf(request).blocks)
    for (const ShopTable::Shelf& shelf : block.shelves)
      for (const ShopTable::Offer& offer : shelf.offers)
        if (!offer.product.empty()) products.push_back(offer.product);
  return Json(products);
}

Answer Present(Request& request, const game::UnfinishedPurchase& purchase) {
  PurchaseResponse answer{.rewards = purchase.reward,
                          .mustCallClaimEndpoint = true,
                          .uniqueTransactionId = purchase.uniqueTransactionId,
                          .purchaseItemId = purchase.purchaseItemId};
  if (const ShopTable::Offer* offer = TableOf(request).FindOffer(purchase.purchaseItemId);
      offer && !offer->product.empty())
    answer.purchaseStatistics = request.account->player.statistics.purchases;
  return WithStates(request, std::move(answer));
}

game::UnfinishedPurchase* FindUnfinished(Request& request, const std::string& transaction) {
  return game::FindBy(request.account->player.unfinishedPurchases,
                      &game::UnfinishedPurchase::uniqueTransactionId, transaction);
}

// What waits is paid for and never dropped, so there is an end to what may join it.
bool TooManyWait(const Request& request) {
  constexpr size_t kMostWaiting = 100;
  return request.account->player.unfinishedPurchases.size() >= kMostWaiting;
}

void Pay(game::PlayerData& player, const PurchasesItem::PriceData& price, Price type) {
  if (type == Price::Currency) player.AdjustCurrency(price.currencyKey, -price.priceUnitValue);
  if (type == Price::TechPoints) player.AdjustTechPoints(price.currencyKey, -price.priceUnitValue);
}

void CountMoney(game::PurchaseStatistics& statistics, const std::string& productId, int64_t now) {
  const platform::StoreProductInfo* product = platform::StoreProductInfo::Find(productId);
  const int cents = product ? static_cast<int>(product->price * 100 + 0.5) : 0;
  if (statistics.purchaseCount++ == 0) {
    statistics.firstPurchase = productId;
    statistics.firstPurchaseEstimatedUsdCents = cents;
    statistics.firstPurchaseTimestamp = now;
  }
  if (cents > statistics.largestPurchaseEstimatedUsdCents) {
    statistics.largestPurchase = productId;
    statistics.largestPurchaseEstimatedUsdCents = cents;
    statistics.largestPurchaseTimestamp = now;
  }
  statistics.latestPurchase = productId;
  statistics.latestPurchaseEstimatedUsdCents = cents;
  statistics.latestPurchaseTimestamp = now;
  game::AddTo(statistics.ltvEstimateUsdCents, cents);
}

// When the offer ends that he has seen and accepted; 0 when the game doesn't say.
int64_t Until(const Request& request) { return std::strtoll(request.Get("until").c_str(), nullptr, 10); }

// Paid already, whatever the catalogue says today. A receipt counts once, for one player.
Answer Deliver(Request& request, const ShopTable::Offer& offer, const std::string& transaction) {
  std::optional<platform::StoreReceipt> receipt = platform::StoreReceipt::Read(request.body);
  if (!receipt || receipt->productId != offer.product) return RefusePurchase("SHOP_ERROR_RECEIPT");
  auto known =
      request.database->Query("SELECT player, purchase FROM receipts WHERE id = ?", receipt->transactionId);
  if (known.Next()) {
    bool his = known.Int(0) == request.playerId;
    const game::UnfinishedPurchase* waiting = his ? FindUnfinished(request, known.Text(1)) : nullptr;
    return waiting ? Present(request, *waiting) : Json(PurchaseResponse{});
  }
  // The store brings it at each start. Were the game stopped by that, it could never claim the others.
  if (TooManyWait(request)) return RefusePurchase("POPUP_SHOP_ERROR_CONTENT_INIT_IN_PROGRESS");
  request.database->Run("INSERT INTO receipts (id, player, purchase) VALUES (?, ?, ?)",
                        receipt->transactionId, request.playerId, transaction);

  game::PlayerData& player = request.account->player;
  Catalogue catalogue(request, TableOf(request));
  const int64_t until = Until(request), seen = until > 0 ? until - 1 : receipt->purchaseTime;
  game::LootboxReward reward = Prepare(request, RewardOf(request, catalogue.ItemOf(offer, seen).contents));
  catalogue.NoteSale(offer, seen);
  CountMoney(player.statistics.purchases, offer.product, request.now);
  player.unfinishedPurchases.push_back({offer.id, std::move(reward), transaction});
  return Present(request, player.unfinishedPurchases.back());
}

Answer Purchase(Request& request) {
  const std::string id = request.Need("purchaseItemId"), transaction = request.Need("uniqueTransactionId");
  if (const game::UnfinishedPurchase* waiting = FindUnfinished(request, transaction))
    return Present(request, *waiting);
  constexpr size_t kLongestName = 100;
  if (transaction.size() > kLongestName) throw Refusal(400, "the purchase's name is too long");
  const ShopTable::Offer* offer = TableOf(request).FindOffer(id);
  if (offer && !offer->product.empty()) return Deliver(request, *offer, transaction);

  Catalogue catalogue(request, TableOf(request));
  std::optional<PurchasesItem> item = catalogue.Find(id);
  if (!item) return RefusePurchase("SHOP_ERROR_GONE");
  // The next one of that name is for another mentor or bike than he has seen.
  const bool drawn = item->HasMentorTokensPreroll() || item->HasBikeRankTokensPreroll();
  if (const int64_t until = Until(request); drawn && until > 0 && until != item->expirationTime)
    return RefusePurchase("SHOP_ERROR_GONE");
  if (item->purchased || item->maxedOut) return RefusePurchase("SHOP_ERROR_SOLD");
  game::PlayerData& player = request.account->player;
  if (!item->CanAfford()) return RefusePurchase("SHOP_ERROR_PRICE");
  const game::BikeSkinData* skin =
      item->contents.bikeSkin ? game::BikeSkinData::Find(item->contents.bikeSkin->id) : nullptr;
  if (skin && !player.bikes.Contains(skin->bikeId)) return RefusePurchase("SHOP_ERROR_NO_BIKE");
  if (item->NeedClaiming() && TooManyWait(request))
    throw Refusal(409, "too many purchases wait to be claimed");

  Pay(player, item->priceData, item->PriceType());
  catalogue.NoteSale(*TableOf(request).FindOffer(item->id), request.now);
  if (skin) Report(request, {Deed::Kind::SkinBought, 1, skin->bikeId, skin->id});
  game::LootboxReward reward = RewardOf(request, item->contents);
  if (item->NeedClaiming()) {
    player.unfinishedPurchases.push_back({item->id, Prepare(request, std::move(reward)), transaction});
    return Present(request, player.unfinishedPurchases.back());
  }
  PurchaseResponse answer{.uniqueTransactionId = transaction, .purchaseItemId = item->id};
  answer.rewards = Give(request, std::move(reward));
  return WithStates(request, std::move(answer));
}

// The game has shown it. One that is unknown, or booked already, changes nothing.
Answer Claim(Request& request) {
  std::vector<game::UnfinishedPurchase>& waiting = request.account->player.unfinishedPurchases;
  game::UnfinishedPurchase* purchase = FindUnfinished(request, request.Get("uniqueTransactionId"));
  if (!purchase) return {};
  game::LootboxReward reward = std::move(purchase->reward);
  waiting.erase(waiting.begin() + (purchase - waiting.data()));
  Book(reward);
  return {};
}

// For gold, or free of charge when nothing is left to buy. When the time has run out, the new offers are
// there already. The game has charged its own copy, so a refusal makes it load the record again.
Answer Reroll(Request& request) {
  const ShopTable::Block* block = TableOf(request).FindBlock(request.Need("blockId"));
  if (!block || !block->reroll) throw Refusal(400, "nothing to reroll");
  Catalogue catalogue(request, TableOf(request));
  game::PlayerData& player = request.account->player;
  game::ShopRerollState& state = player.shopRerollStates[block->id];
  if (request.Get("increaseOffset") == "True") {
    if (std::ranges::all_of(catalogue.BlockOf(*block).items, game::ShopRules::IsGone))
      catalogue.Redraw(*block);
  } else if (request.Get("keepRerollCount") != "True") {
    const game::PriceMap* price =
        game::DataContext::Current().tables->shopRerolls->GetPriceForReroll(block->id);
    if (!price || !player.CanRerollShopBlock(block->id, catalogue.BlockOf(*block)))
      throw Refusal(409, "no more rerolls");
    if (!player.CanAfford(*price)) throw Refusal(409, "the reroll can't be paid");
    player.Pay(*price, game::ItemSource::ShopReroll, block->id);
    ++state.rerollCount;
    catalogue.Redraw(*block);
  }
  return Json(game::RerollResponse{catalogue.BlockOf(*block), state});
}

std::vector<Route> Shop::Routes() const {
  return {{"POST", "/api/stores", Stores},
          {"GET", "/api/store/iaps", Products},
          {"POST", "/api/store/reroll", Reroll},
          {"POST", "/api/purchases", Purchase},
          {"POST", "/api/claim", Claim}};
}

}  // namespace

SUBJECT(Shop);

}  // namespace server
