/*
 * Decides which offers a player's shop shows and what they contain, and counts what he has seen
 * and bought. Creating a Catalogue brings each block up to date: a new period clears its sales,
 * and Draw fills the shelves where needed. BlockOf builds a block from that stock, and All and
 * Find both go through it, so what can be found by id is what is on show. The stock belongs to the
 * player's account and outlasts the request.
 */
#include "server/shop/catalogue.h"

#include <algorithm>

#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/find.h"
#include "game/data/rewards/growth.h"
#include "game/data/rewards/shop_rules.h"
#include "server/calendar/dice.h"
#include "server/rewards/lootboxes.h"
#include "server/storage/account.h"

namespace server {

using Block = ShopTable::Block;
using Offer = ShopTable::Offer;
using Shelf = ShopTable::Shelf;
using game::Contains;

namespace {

// The free box of the day turns into one for a video, under its own name in the game that has just opened it.
constexpr const char* kFreeBox = "reward.daily.box";
constexpr const char* kVideoBox = game::DAILY_DEAL_AD_ID;

// Nobody is met by an offer for money before he knows what it is for.
constexpr int kRacesBeforeOffers = 5;

bool AnybodyWants(Goods kind) {
  return std::ranges::any_of(OwnChoices(kind), [kind](const std::string& id) { return IsWanted(kind, id); });
}

// For his own bikes the skin's bike must be in the garage. Otherwise it must be one he lacks but
// has unlocked, or could unlock, in its tech tree; a bike without a tree or a node there is
// refused.
bool SuitsHisBikes(const game::BikeSkinData& skin, const game::PlayerData& player, bool own) {
  if (!skin.Locked() || player.bikes.Contains(skin.bikeId) != own) return false;
  const game::BikeData* bike = game::BikeData::Find(skin.bikeId);
  const game::TechTreeNode* node =
      bike && bike->TechTree() ? bike->TechTree()->FindNodeByUnlock(bike) : nullptr;
  return own || (node && (bike->TechTree()->IsNodeUnlocked(node) || bike->TechTree()->CanUnlock(*node)));
}

}  // namespace

Catalogue::Catalogue(Request& request, const ShopTable& table)
    : request_(request), table_(table), customer_(request.account->State<Customer>()) {
  for (const Block& block : table.blocks) {
    Stock& stock = StockOf(block);
    // A block of 0 days has no period: it never begins anew, and its sales aren't cleared here.
    bool begins = block.days > 0 && stock.period.TurnTo(Cycle(block.days * kDay), request.now);
    // An offer that has left the table can't be shown any more, so one such id is reason enough to
    // draw the block again.
    bool stale =
        std::ranges::any_of(stock.shown, [&table](const std::string& id) { return !table.FindOffer(id); });
    if (begins) {
      stock.sold.clear();
      stock.seen.clear();
      // Saved before Draw empties the tokens, for a purchase that was seen in the old period and
      // arrives in the new one. A redraw within the period leaves this copy alone.
      stock.tokensBefore = stock.tokens;
    }
    if (begins || stale || LacksPaint(block, stock)) Draw(block, true);
    if (begins && block.reroll)
      request.account->player.shopRerollStates[block.id] = {0, stock.period.settledUntil.value_or(0)};
  }
}

bool Catalogue::Suits(const Shelf& shelf, const Offer& offer) const {
  const game::LootboxPurchase& contents = offer.contents;
  if (offer.once && Contains(customer_.once, offer.id)) return false;
  if (contents.mentors && !AnybodyWants(Goods::MentorTokens)) return false;
  if (contents.bikeRankTokens && !AnybodyWants(Goods::BikeTokens)) return false;
  for (const auto& [tree, points] : contents.techPoints)
    if (!Contains(OwnChoices(Goods::TechPoints), tree)) return false;
  // The first of clothing, trail and animation that the offer contains decides alone; what follows
  // isn't looked at.
  if (contents.gear) return IsWanted(Goods::Clothing, contents.gear->id);
  if (contents.trailEffect) return IsWanted(Goods::Trail, contents.trailEffect->id);
  if (contents.victoryAnimation) return IsWanted(Goods::VictoryAnimation, contents.victoryAnimation->id);
  const game::BikeSkinData* skin =
      contents.bikeSkin ? game::BikeSkinData::Find(contents.bikeSkin->id) : nullptr;
  return !contents.bikeSkin || (skin && SuitsHisBikes(*skin, request_.account->player, shelf.ofOwnBikes));
}

bool Catalogue::IsShown(const Shelf& shelf, const Offer& offer, const Stock& stock) const {
  // A special offer leaves with its sale: its card has no look for "sold".
  const bool gone = (offer.once && Contains(customer_.once, offer.id)) ||
                    (offer.type == game::SHOP_ITEM_TYPE_SPECIAL_OFFER && offer.limit > 0 &&
                     stock.sold.Get(offer.id) >= offer.limit);
  // A shelf whose `show` is 0 isn't drawn at all: it shows everything that isn't gone.
  return !gone && (shelf.show == 0 || Contains(stock.shown, offer.id));
}

// Nobody pays for new offers and finds some that he has seen today, or an empty shelf.
bool Catalogue::IsExhausted(const Block& block, const Stock& stock) const {
  bool exhausted = true;
  for (const Shelf& shelf : block.shelves) {
    if (shelf.show == 0 || shelf.stays) continue;
    int shown = 0, others = 0;
    for (const Offer& offer : shelf.offers)
      if (Contains(stock.shown, offer.id))
        ++shown;
      else if (!Contains(stock.seen, offer.id) && Suits(shelf, offer))
        ++others;
    if (shown + others == 0) continue;  // paint for his next bike, when he has them all
    // One shelf that can't be filled with new offers is enough: if it shows 3 and only 2 suitable
    // ones are unseen, the block is exhausted. It is also exhausted when no shelf had anything to
    // count.
    if (others < shelf.show) return true;
    exhausted = false;
  }
  return exhausted;
}

// On his first day the shelves are filled before he has chosen his first bike. With a later one the offers
// stay: he may be about to pay for one of them.
bool Catalogue::LacksPaint(const Block& block, const Stock& stock) const {
  if (request_.account->player.bikes.size() != 1) return false;
  return std::ranges::any_of(block.shelves, [&](const Shelf& shelf) {
    if (shelf.goods != Goods::Skin || !shelf.ofOwnBikes) return false;
    auto shown = [&](const Offer& offer) { return Contains(stock.shown, offer.id); };
    auto suits = [&](const Offer& offer) { return Suits(shelf, offer); };
    // The second condition matters: without it, a player whom no paint suits would have the block
    // drawn again each time a Catalogue is made.
    return std::ranges::none_of(shelf.offers, shown) && std::ranges::any_of(shelf.offers, suits);
  });
}

// With `all` set every drawn shelf is filled afresh. Without it, shelves that stay, and those with
// nothing suitable left, keep their offers.
void Catalogue::Draw(const Block& block, bool all) {
  Stock& stock = StockOf(block);
  const std::vector<std::string> before = std::exchange(stock.shown, {});
  const auto tokensBefore = std::exchange(stock.tokens, {});
  // The counter is kept with the customer and rises with each draw, so two draws for the same
  // player don't start from the same dice.
  Dice dice(request_.worldSeed, "shop", request_.playerId, customer_.draws++);
  for (const Shelf& shelf : block.shelves) {
    if (shelf.show == 0) continue;
    std::vector<const Offer*> offers;
    for (const Offer& offer : shelf.offers)
      if (Suits(shelf, offer) && !stock.sold.Contains(offer.id)) offers.push_back(&offer);
    if (!all && (shelf.stays || offers.empty())) {
      for (const Offer& offer : shelf.offers) {
        if (!Contains(before, offer.id)) continue;
        stock.shown.push_back(offer.id);
        // The tokens were emptied above with the list, so a kept offer needs its own carried over,
        // or it would lose whom they are for.
        if (const auto* tokens = tokensBefore.Find(offer.id)) stock.tokens[offer.id] = *tokens;
      }
      continue;
    }
    dice.Shuffle(offers);
    // Moves unseen offers to the front and keeps the shuffled order within both groups. With A and
    // C seen, A B C D becomes B D A C, and a shelf that shows 3 gets B, D and A: seen ones only
    // fill the gaps.
    std::ranges::stable_partition(offers, [&](const Offer* offer) {
      return !Contains(before, offer->id) && !Contains(stock.seen, offer->id);
    });
    offers.resize(std::min<size_t>(offers.size(), shelf.show));
    for (const Offer* offer : offers) {
      stock.shown.push_back(offer->id);
      game::AddOnce(stock.seen, offer->id);
      DrawTokens(*offer, stock);
    }
  }
}

// The player sees whom the tokens are for before he pays.
void Catalogue::DrawTokens(const Offer& offer, Stock& stock) {
  const bool mentors = offer.contents.mentors.has_value();
  const auto& tokens = mentors ? offer.contents.mentors : offer.contents.bikeRankTokens;
  // Offers with fixed tokens, or none, have nothing to draw and get no entry in the stock.
  if (!tokens || !tokens->draw) return;
  game::LootboxReward drawn;
  Lootboxes::DrawTokens(request_, drawn, mentors ? Goods::MentorTokens : Goods::BikeTokens,
                        tokens->draw->count, tokens->draw->piles);
  const game::ConvertableRewards& cards = drawn.convertableRewards;
  for (const game::ConvertableReward& card : mentors ? cards.mentorTokens : cards.bikeRankTokens)
    stock.tokens[offer.id][card.defaultReward.id] = card.defaultReward.amount;
}

// Compares addresses and not ids, so the offer must be the table's own object. A copy would give
// null, which ItemOf and NoteSale don't expect.
const Block* Catalogue::HomeOf(const Offer& offer) const {
  for (const Block& block : table_.blocks)
    for (const Shelf& shelf : block.shelves)
      for (const Offer& other : shelf.offers)
        if (&other == &offer) return &block;
  return nullptr;
}

// Tells whether the period in which the player saw the offer is over. If the present one started
// at 1000, an offer seen at 990 has ended and one seen at 1000 hasn't. Blocks without a period
// never end.
bool Catalogue::HasEnded(const Block& block, int64_t seen) const {
  return block.days > 0 && seen < Cycle(block.days * kDay).At(request_.now).start;
}

// Makes the player's version of an offer on a copy; the table stays as it is. `seen` picks the
// draw of tokens, so that he gets those he was shown.
game::PurchasesItem Catalogue::ItemOf(const Offer& offer, int64_t seen) {
  const Block& block = *HomeOf(offer);
  const Stock& stock = StockOf(block);
  game::PurchasesItem item = offer;
  item.expirationTime = stock.period.settledUntil.value_or(0);
  // Can only switch the trigger off: with 4 finished races it is false whatever the table says,
  // from 5 on the table decides.
  item.triggerAtMainMenu &= request_.account->player.statistics.gameplay.racesFinished >= kRacesBeforeOffers;
  item.purchased = offer.limit > 0 && stock.sold.Get(offer.id) >= offer.limit;
  if (offer.growing) {
    const int tier = game::BestTier(request_.account->player);
    for (auto* amounts : {&item.contents.currencies, &item.contents.techPoints})
      for (auto& [id, amount] : *amounts) amount = game::Grown(id, amount, tier);
  }
  // Tokens of the period before are used when the offer was seen in it. Offers without a draw
  // leave at the next line, so below there are tokens of one kind or the other.
  const auto* drawn = (HasEnded(block, seen) ? stock.tokensBefore : stock.tokens).Find(offer.id);
  if (!drawn) return item;

  // A special offer is made for one of his mentors or bikes; any other tells whom its draw has hit.
  const bool special = offer.type == game::SHOP_ITEM_TYPE_SPECIAL_OFFER,
             mentors = item.contents.mentors.has_value();
  game::LootboxPurchase::Tokens& tokens = mentors ? *item.contents.mentors : *item.contents.bikeRankTokens;
  // The drawn tokens become the fixed contents of a special offer, so the draw must go. Other
  // offers keep it and carry the result as `preroll`.
  if (special) tokens.draw.reset();
  bool wanted = special;
  for (const auto& [id, amount] : *drawn) {
    wanted |= IsWanted(mentors ? Goods::MentorTokens : Goods::BikeTokens, id);
    if (special)
      tokens.fixed[id] = amount;
    else
      tokens.preroll[id] = amount;
  }
  // True only when none of the drawn mentors or bikes can use more tokens. A special offer starts
  // as wanted and so is never marked.
  item.maxedOut = !wanted;
  return item;
}

game::PurchasesBlock Catalogue::BlockOf(const Block& block) {
  const Stock& stock = StockOf(block);
  game::PurchasesBlock shown{.id = block.id, .hidden = block.hidden, .title = block.title, .tab = block.tab};
  if (block.reroll) {
    shown.tags = {"REROLL"};
    if (IsExhausted(block, stock)) shown.tags.push_back(game::ShopRules::EXHAUSTED);
  }
  shown.expirationTime = stock.period.settledUntil.value_or(0);
  for (const Shelf& shelf : block.shelves)
    for (const Offer& offer : shelf.offers)
      if (IsShown(shelf, offer, stock)) shown.items.push_back(ItemOf(offer, request_.now));

  game::PurchasesItem* freeBox = game::FindById(shown.items, kFreeBox);
  const game::PurchasesItem* videoBox = game::FindById(shown.items, kVideoBox);
  // After the free box is taken, its card shows the price of the video box and whether that is
  // sold. The video box's own card stays in the list.
  if (freeBox && videoBox && freeBox->purchased) {
    freeBox->priceData = videoBox->priceData;
    freeBox->purchased = videoBox->purchased;
  }
  return shown;
}

game::PurchasesData Catalogue::All() {
  game::PurchasesData data;
  for (const Block& block : table_.blocks) {
    game::PurchasesBlock shown = BlockOf(block);
    // Where new offers usually come, it is worth telling that there are none.
    if (!shown.items.empty() || block.reroll) data.blocks.push_back(std::move(shown));
  }
  return data;
}

std::optional<game::PurchasesItem> Catalogue::Find(std::string_view offerId) {
  const Offer* offer = table_.FindOffer(offerId);
  const Block* block = offer ? HomeOf(*offer) : nullptr;
  if (!block) return {};
  // Looks in the block as it is shown, so an offer that isn't on its shelf now gives nothing,
  // though the table knows it.
  game::PurchasesBlock shown = BlockOf(*block);
  const game::PurchasesItem* item = game::FindById(shown.items, offer->id);
  // A free box that already asks for a video is answered with the video box itself, so the caller
  // gets that one's id.
  if (item && item->id == kFreeBox && item->PriceType() == game::PurchasesItem::PriceTypeEnum::Ad)
    item = game::FindById(shown.items, kVideoBox);
  return item ? std::optional(*item) : std::nullopt;
}

void Catalogue::NoteSale(const Offer& offer, int64_t seen) {
  const Block& block = *HomeOf(offer);
  // A sale from a period that has ended isn't counted, as it would use up the limit of the new
  // one. An offer that is sold once is noted in any case.
  if (block.days > 0 && !HasEnded(block, seen)) ++StockOf(block).sold[offer.id];
  if (offer.once) game::AddOnce(customer_.once, offer.id);
}

// Leaves `sold` and `seen` as they are: sold offers don't return to the shelves drawn anew, and
// unseen ones come first.
void Catalogue::Redraw(const Block& block) { Draw(block, false); }

}  // namespace server
