/*
 * Turns track items and shop offers into reward bags, and puts those bags on the player's account.
 * RewardOf only fills a bag. Prepare then checks it, swaps what the player already owns, splits
 * off surplus tokens and numbers the alerts, and Book hands the result to the game's own handler.
 * Give runs Prepare and Book in one go, while LeaveInMenu stops after Prepare and stores the bag
 * with the unfinished purchases. An item that yields no reward throws UnknownReward, which AddOwed
 * catches and logs.
 */
#include "server/rewards/reward_book.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/rewards/reward_track.h"
#include "game/data/rewards/shop.h"
#include "game/data/tables.h"
#include "server/rewards/goods.h"
#include "server/rewards/lootboxes.h"
#include "server/storage/account.h"

namespace server {

namespace {

using game::LootboxReward;
using Item = game::RewardTrackItemBase;

// The custom goals keep their contents in a custom parameter, not in the item's type or parameter.
// A missing one reads as an empty string.
std::string ContentsOf(const Item& item) {
  return item.GetCustomParam(Item::CUSTOM_CONTENTS_INDEX).value_or("");
}

// Only builds the error; the caller throws it. Type T with parameter p at score 40 reads: T 'p' at
// 40.
UnknownReward Unknown(const Item& item) {
  return UnknownReward(item.type + " '" + item.parameter + "' at " + std::to_string(item.score));
}

// Tokens beyond what the last level takes get a card of their own, which turns into money.
void Convert(std::vector<game::ConvertableReward>& tokens, Goods kind, const game::Reward& worth) {
  // Counts per id across the whole bag, so that several entries for one id share the same room.
  // With 5 tokens wanted and two entries of 4, the first is useful in full; of the second 1 is
  // useful and 3 are surplus.
  engine::OrderedMap<std::string, int> given;
  std::vector<game::ConvertableReward> cards;
  for (const game::ConvertableReward& entry : tokens) {
    const auto& [id, amount] = entry.defaultReward;
    int useful = std::clamp(TokensWanted(kind, id) - given[id], 0, amount);
    int surplus = amount - useful;
    bool meetsMentor = kind == Goods::MentorTokens && game::MentorTrack::GetMentorLevel(id) < 0;
    given[id] += useful;
    // An entry of amount 0 has no surplus either and keeps its card, which is how the
    // UnlockMentors entry from RewardOf survives. An entry that is all surplus keeps a plain card
    // only for a mentor whose level is below 0.
    if (useful > 0 || surplus == 0 || meetsMentor) cards.push_back({{id, useful}, {}});
    // Worth is per token: 3 surplus tokens at 10 each make a card of 30. The product is formed in
    // 64 bits because it may not fit in an int.
    if (surplus > 0)
      cards.push_back({{id, surplus}, game::Reward{worth.id, game::Sum(0, int64_t{worth.amount} * surplus)}});
  }
  tokens = std::move(cards);
}

// What he has already comes as its worth: clothes and cosmetics in store tokens, a bike as its price.
void ExchangeOwned(const game::PlayerData& player, LootboxReward& bag, const LootboxTable& table) {
  auto exchange = [&bag](std::vector<std::string>& things, const std::vector<std::string>& owned,
                         auto worth) {
    // Drops each owned id from the list and credits its worth. The currency is touched only for an
    // amount above 0, so a thing without a price leaves no empty currency entry in the bag.
    std::erase_if(things, [&](const std::string& id) {
      if (!game::Contains(owned, id)) return false;
      const auto [currency, amount] = worth(id);
      if (amount > 0) game::AddTo(bag.currencies[currency], amount);
      return true;
    });
  };
  auto tokens = [&table](std::string_view kind) {
    return std::pair<std::string, int>{game::KEY_CURRENCY_STORE_TOKENS, table.owned.Get(kind)};
  };
  exchange(bag.unlocks, player.unlocks, [&tokens](const std::string& group) {
    const auto clothes = game::DataContext::Current().tables->clothing->FindWithUnlockGroup(group);
    // The first piece of clothing in the unlock group decides the rate for the whole group.
    return tokens(clothes.empty() ? "" : clothes.front()->group);
  });
  exchange(bag.trailEffects, player.trailEffectTrack.unlockedEffects,
           [&tokens](const std::string&) { return tokens("Trail"); });
  exchange(bag.victoryAnimations, player.victoryAnimationTrack.unlockedAnimations,
           [&tokens](const std::string&) { return tokens("VictoryAnimation"); });
  std::vector<std::string> bikes;
  for (const auto& [id, track] : player.bikes) bikes.push_back(id);
  exchange(bag.bikes, bikes, [](const std::string& id) {
    const game::BikeData* bike = game::BikeData::Find(id);
    const game::TechTreeData* tree = bike->TechTree();
    // Without a tech tree the price is 0, and the bike is dropped without payment.
    return tree ? tree->FindNodeByUnlock(bike)->PurchasePrice() : std::pair<std::string, int>();
  });
}

void AddTokens(Request& request, LootboxReward& bag, Goods kind,
               const std::optional<game::LootboxPurchase::Tokens>& tokens) {
  if (!tokens) return;
  for (const auto& [id, amount] : tokens->fixed) Put(bag, kind, id, amount);
  for (const auto& [id, amount] : tokens->preroll) Put(bag, kind, id, game::Sum(amount, 0));
  // The draw is made only if the offer brings no prerolled amounts, so a bag gets one or the
  // other, never both.
  if (tokens->draw && tokens->preroll.empty())
    Lootboxes::DrawTokens(request, bag, kind, tokens->draw->count, tokens->draw->piles);
}

}  // namespace

// RewardOf puts these names into the bag, and the reputation claims look up the same names among
// the game flags, so a change here affects both.
std::string GameEventOf(const Item& item) {
  switch (item.Goal()) {
    case Item::GoalType::UnlockTrick:
      return "TRICKS_UNLOCK";
    case Item::GoalType::UnlockScrub:
      return "REP_TRACK_SCRUBUNLOCK";
    case Item::GoalType::UnlockDaily:
      return "REP_TRACK_DAILYUNLOCK";
    default:
      return "";
  }
}

LootboxReward RewardOf(Request& request, const Item& item) {
  LootboxReward bag;
  switch (item.Goal()) {
    using enum Item::GoalType;
    case SoftCurrency:
    case HardCurrency:
    case TokenStoreCurrency:
      bag = game::LootboxRewardsHandler::CreateCurrencyReward(item);
      // An empty currency bag goes on to the throw below, so the item isn't claimed for nothing.
      if (bag.Empty()) break;
      return bag;
    case Rank:  // a league is reached, not given
      return bag;
    case Lootbox:
      return Lootboxes::Roll(request, item.type, item.lootboxTier, item.parameter);
    case LootboxCustom:
      return Lootboxes::Roll(request, ContentsOf(item), item.lootboxTier);
    case UnlockMentors:
      // Amount 0 brings the mentor without any tokens.
      return Put(bag, Goods::MentorTokens, item.parameter, 0);
    case UnlockClothing:
      return Put(bag, Goods::Clothing, item.parameter);
    case UnlockClothingCustomVisuals:
      return Put(bag, Goods::Clothing, ContentsOf(item));
    case UnlockTrailEffect:
      return Put(bag, Goods::Trail, item.parameter);
    case UnlockTrick:
    case UnlockScrub:
    case UnlockDaily:
      return Put(bag, Goods::GameEvent, GameEventOf(item));
    case UnlockVictoryAnimation:
    case Undefined:
      break;
  }
  throw Unknown(item);
}

PrizeCheck::PrizeCheck(const std::filesystem::path& content) {
  for (const LootboxTable::Box& box : LootboxTable::Read(content).boxes) boxes_.push_back(box.id);
}

// Follows the choices of RewardOf without rolling or needing a player, so the two have to be kept
// in step.
void PrizeCheck::operator()(const Item& item) const {
  using enum Item::GoalType;
  const Item::GoalType goal = item.Goal();
  // atoi gives 0 for text that doesn't start with a number, so "50" passes while "0" and "abc" are
  // refused.
  const bool known = item.IsCurrency()                     ? std::atoi(item.parameter.c_str()) > 0
                     : goal == Lootbox                     ? game::Contains(boxes_, item.type)
                     : goal == UnlockTrailEffect           ? IsKnown(Goods::Trail, item.parameter)
                     : goal == UnlockClothing              ? IsKnown(Goods::Clothing, item.parameter)
                     : goal == UnlockClothingCustomVisuals ? IsKnown(Goods::Clothing, ContentsOf(item))
                                                           : item.IsGoods();
  if (!known) throw Unknown(item);
}

LootboxReward RewardOf(Request& request, const game::LootboxPurchase& offer) {
  // Starts from what the offer itself holds as a bag; the box, tokens and single goods are added
  // to that.
  LootboxReward bag = offer;
  if (!offer.lootboxId.empty()) Add(bag, Lootboxes::Roll(request, offer.lootboxId));
  AddTokens(request, bag, Goods::MentorTokens, offer.mentors);
  AddTokens(request, bag, Goods::BikeTokens, offer.bikeRankTokens);
  if (offer.bikeSkin) Put(bag, Goods::Skin, offer.bikeSkin->id);
  if (offer.gear) Put(bag, Goods::Clothing, offer.gear->id);
  if (offer.victoryAnimation) Put(bag, Goods::VictoryAnimation, offer.victoryAnimation->id);
  if (offer.trailEffect) Put(bag, Goods::Trail, offer.trailEffect->id);
  return bag;
}

LootboxReward Prepare(Request& request, LootboxReward bag) {
  // Comes first, so that a throw finds the account unchanged: of the steps here, only the
  // numbering of alerts writes to it.
  Check(bag);
  const LootboxTable& table = request.subjects->Get<Lootboxes>().table();
  // Has to happen before Book, or the new things would already count as owned and be exchanged as
  // well.
  ExchangeOwned(request.account->player, bag, table);
  Convert(bag.convertableRewards.mentorTokens, Goods::MentorTokens, table.surplusMentorToken);
  Convert(bag.convertableRewards.bikeRankTokens, Goods::BikeTokens, table.surplusBikeToken);
  // Numbers run on across bags: after a last alert of 7, two new ones get 8 and 9.
  for (game::Alert& alert : bag.newAlerts) alert.ordinal = ++request.account->lastAlert;
  return bag;
}

void Book(const LootboxReward& prepared) {
  game::LootboxRewardsHandler::GiveLootboxRewards(prepared, game::ItemSource::Undefined);
}

LootboxReward Give(Request& request, LootboxReward bag) {
  bag = Prepare(request, std::move(bag));
  Book(bag);
  return bag;
}

// The prize comes as a function so that an UnknownReward thrown while it is made is caught here
// too. It is complete and checked before Add, so a failure leaves the bag as it was.
void AddOwed(LootboxReward& bag, const std::function<LootboxReward()>& prize) {
  try {
    const LootboxReward owed = prize();
    Check(owed);
    Add(bag, owed);
  } catch (const UnknownReward& error) {
    engine::Log::Error("RewardBook", error.what());
  }
}

void LeaveInMenu(Request& request, const std::string& offer, const std::string& transaction,
                 LootboxReward bag) {
  // An empty bag would leave a box with nothing in it.
  if (HoldsNothing(bag)) return;
  // Prepared now, so exchange and surplus go by what the player owns at this moment, not when the
  // box is opened.
  request.account->player.unfinishedPurchases.push_back(
      {offer, Prepare(request, std::move(bag)), transaction});
}

void Pay(const Request& request, std::string_view currency, int price) {
  game::PlayerData& player = request.account->player;
  // Throws before anything is taken. The exact price is enough: 100 pays for 100 and leaves 0.
  if (player.GetCurrency(currency) < price) throw Refusal(409, "he can't pay that");
  player.AdjustCurrency(currency, -price);
}

Answer RefusePurchase(const char* reason) { return Json(game::PurchaseResponse{.error = {{reason}}}); }

}  // namespace server
