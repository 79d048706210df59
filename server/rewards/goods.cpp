/*
 * Tells whether goods exist and whether the current player has a use for them, and gathers them in
 * reward bags. Player and tables come from the current DataContext and not from an argument, so
 * the same call can answer differently for another player. IsKnown is the base: IsWanted and Put
 * ask it before they look at a record, and Check applies it to a bag that was filled elsewhere.
 * What doesn't exist ends in UnknownReward wherever a bag is filled or checked.
 */
#include "server/rewards/goods.h"

#include <algorithm>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/data/tables.h"

namespace server {

namespace {

using game::Contains;

const game::PlayerData& Player() { return *game::DataContext::Current().player; }
const game::Tables& Tables() { return *game::DataContext::Current().tables; }

std::string Describe(Goods kind, const std::string& id) {
  return engine::TextOf(engine::TypeOf<Goods>(), &kind) + " '" + id + "'";
}

// Keeps one card for each id: 5 tokens and then 3 for the same mentor make one card of 8, not two
// cards.
void AddTokens(std::vector<game::ConvertableReward>& cards, const std::string& id, int amount) {
  for (game::ConvertableReward& card : cards)
    if (card.defaultReward.id == id) return game::AddTo(card.defaultReward.amount, amount);
  cards.push_back({{id, amount}, {}});
}

// True for what the player can already collect on the reputation track, so that it isn't sold to him.
bool WaitsOnReputationTrack(game::RewardTrackItemBase::GoalType kind, const std::string& id) {
  // A row may carry a sub-item, which is null where there is none. It is compared by its own goal
  // and id, but whether it can be collected is asked of the row.
  for (const game::RewardTrackItemBase& row : *Tables().reputationTrack)
    for (const auto* item : {&row, static_cast<const game::RewardTrackItemBase*>(row.subItem.get())})
      if (item && item->parameter == id && item->Goal() == kind && row.CanCollect()) return true;
  return false;
}

}  // namespace

// Most kinds look the id up in their table, where a null pointer turns into false. Currencies are
// compared with the four keys that exist.
bool IsKnown(Goods kind, const std::string& id) {
  switch (kind) {
    using enum Goods;
    case Currency:
      return id == game::KEY_CURRENCY_SOFT || id == game::KEY_CURRENCY_HARD ||
             id == game::KEY_CURRENCY_STORE_TOKENS || id == game::KEY_CURRENCY_FUEL;
    case TechPoints:
      return game::TechTreeData::Find(id);
    case Fuel:
      return id.empty();
    case Booster:
      return game::FindBy(*Tables().boosters, &game::BoosterData::type, id);
    case MentorTokens:
      return game::MentorData::Find(id);
    case BikeTokens:
    case Bike:
      return game::BikeData::Find(id);
    case Skin:
      return game::BikeSkinData::Find(id);
    case Clothing:
      return game::ClothingData::Find(id);
    case VictoryAnimation:
      return game::VictoryAnimationData::FindAnimationById(id);
    case Trail:
      return game::TrailEffectData::FindEffectById(id);
    case GameEvent:
      return Tables().gameFlags->Find(id);
  }
  // Reached only with a value that is none of the enumerators.
  return false;
}

bool IsWanted(Goods kind, const std::string& id) {
  // Has to come first: the cases below use what Find returns without asking whether it is null.
  if (!IsKnown(kind, id)) return false;
  switch (kind) {
    using enum Goods;
    // One node that is still locked is enough, but nodes marked as coming soon don't count, as
    // points would have nothing to go to.
    case TechPoints: {
      const game::TechTreeData& tree = *game::TechTreeData::Find(id);
      return std::ranges::any_of(tree.nodeData, [&tree](const game::TechTreeNode& node) {
        return !node.comingSoon && !tree.IsNodeUnlocked(&node);
      });
    }
    case MentorTokens:
    case BikeTokens:
      return TokensWanted(kind, id) > 0;
    case Bike:
      return !Player().bikes.Contains(id);
    case Skin:
      return game::BikeSkinData::Find(id)->Locked() &&
             Player().bikes.Contains(game::BikeSkinData::Find(id)->bikeId);
    case Clothing:
      return !game::IsClothingOwned(game::ClothingData::Find(id)) &&
             !WaitsOnReputationTrack(game::RewardTrackItemBase::GoalType::UnlockClothing, id);
    case VictoryAnimation:
      return !game::IsAnimationOwned(id);
    case Trail:
      return !game::IsEffectOwned(id) &&
             !WaitsOnReputationTrack(game::RewardTrackItemBase::GoalType::UnlockTrailEffect, id);
    // Currencies, fuel, boosters and game events are wanted whenever they are known, however many
    // the player has.
    default:
      return true;
  }
}

// Adds up the steps that are still ahead and takes off the tokens already held. The result is 0
// for other kinds and for ids that aren't found.
int TokensWanted(Goods kind, const std::string& id) {
  int wanted = 0;
  if (const game::MentorData* mentor = kind == Goods::MentorTokens ? game::MentorData::Find(id) : nullptr) {
    // A mentor whom the player doesn't have yet counts as one on level 1.
    game::MentorTrack held = Player().mentors.Get(id, {.level = 1});
    // The level, counted from 1, is also the index of the next step. With limits of 0, 10 and 20,
    // a mentor on level 1 with 4 tokens wants 10 + 20 - 4 = 26.
    for (size_t level = held.level; level < mentor->levels.size(); ++level)
      game::AddTo(wanted, mentor->levels[level].tokenLimit);
    game::AddTo(wanted, -int64_t{held.tokens});
  }
  const game::BikeData* bike = kind == Goods::BikeTokens ? game::BikeData::Find(id) : nullptr;
  if (bike && bike->UpgradeData()) {
    const game::BikeUpgradeScheme::Line& ranks = bike->UpgradeData()->upgrades.rank;
    // Starts at the price of the next rank: at rank 2 of 4 the prices with index 2 and 3 are
    // added.
    for (size_t rank = Player().GetUpgradeLevel(bike, game::UpgradeType::Rank); rank < ranks.size(); ++rank)
      game::AddTo(wanted, ranks[rank].price.Get(game::KEY_CURRENCY_BIKE_RANK_TOKEN));
    game::AddTo(wanted, -int64_t{Player().GetBikeTokens(id)});
  }
  // Whoever holds more than he needs would get a negative number: 10 needed and 15 held gives 0.
  return std::max(wanted, 0);
}

// Kinds that aren't named here give an empty list, so a card for them has to list its ids itself.
std::vector<std::string> OwnChoices(Goods kind) {
  std::vector<std::string> ids;
  // The empty text is the id of fuel. Without this entry fuel would look like a card with nothing
  // to choose.
  if (kind == Goods::Fuel) ids.emplace_back();
  if (kind == Goods::MentorTokens)
    for (const auto& [id, track] : Player().mentors) ids.push_back(id);
  for (const game::BikeData* bike : Player().AvailableBikes()) {
    if (kind == Goods::BikeTokens) ids.push_back(bike->id);
    // Bikes can share a tree. It is listed once, so that it isn't picked more often than the
    // others.
    if (kind == Goods::TechPoints && bike->TechTree()) game::AddOnce(ids, bike->TechTree()->id);
  }
  // A developer's reset leaves a rider without a bike, and with a track full of rewards.
  const auto& trees = *game::DataContext::Current().tables->techTrees;
  if (kind == Goods::TechPoints && ids.empty() && !trees.empty()) ids.push_back(trees.front().id);
  return ids;
}

// Throws before the bag is touched. Amounts add up for currencies, points, boosters, fuel and
// tokens; the other kinds are entered once, and the amount plays no part.
game::LootboxReward& Put(game::LootboxReward& bag, Goods kind, const std::string& id, int amount) {
  if (!IsKnown(kind, id)) throw UnknownReward(Describe(kind, id));
  switch (kind) {
    using enum Goods;
    case Currency:
      game::AddTo(bag.currencies[id], amount);
      break;
    case TechPoints:
      game::AddTo(bag.techPoints[id], amount);
      break;
    case Fuel:
      game::AddTo(bag.boosters.fuelTokens, amount);
      break;
    case Booster:
      game::AddTo(bag.boosters.oneShot[id], amount);
      break;
    case MentorTokens:
      AddTokens(bag.convertableRewards.mentorTokens, id, amount);
      break;
    case BikeTokens:
      AddTokens(bag.convertableRewards.bikeRankTokens, id, amount);
      break;
    case Bike:
      game::AddOnce(bag.bikes, id);
      break;
    case Skin:
      game::AddOnce(bag.bikeSkins, id);
      break;
    case Clothing:
      // The bag holds unlock groups and not clothing ids, so two pieces of one group leave a
      // single entry.
      game::AddOnce(bag.unlocks, game::ClothingData::Find(id)->unlockGroup);
      break;
    case VictoryAnimation:
      game::AddOnce(bag.victoryAnimations, id);
      break;
    case Trail:
      game::AddOnce(bag.trailEffects, id);
      break;
    case GameEvent:
      game::AddOnce(bag.gameEvents, id);
      break;
  }
  return bag;
}

void Add(game::LootboxReward& bag, const game::LootboxReward& more) {
  bag.Append(more);
  // Put keeps out duplicates, but throws for an unknown id, when the bag has already taken in the
  // rest.
  for (const std::string& id : more.victoryAnimations) Put(bag, Goods::VictoryAnimation, id);
  for (const std::string& id : more.trailEffects) Put(bag, Goods::Trail, id);
  bag.newAlerts.insert(bag.newAlerts.end(), more.newAlerts.begin(), more.newAlerts.end());
}

bool HoldsNothing(const game::LootboxReward& bag) {
  return bag.Empty() && bag.bikeSkins.empty() && bag.victoryAnimations.empty() && bag.trailEffects.empty() &&
         bag.gameEvents.empty() && bag.newAlerts.empty();
}

void Check(const game::LootboxReward& bag) {
  auto check = [](Goods kind, const std::string& id, int amount = 1) {
    // An amount of 0 passes, so a bag without fuel does too; a negative one is refused even for a
    // known id.
    if (!IsKnown(kind, id) || amount < 0)
      throw UnknownReward(std::to_string(amount) + " " + Describe(kind, id));
  };
  for (const auto& [id, amount] : bag.currencies) check(Goods::Currency, id, amount);
  for (const auto& [id, amount] : bag.techPoints) check(Goods::TechPoints, id, amount);
  for (const auto& [id, amount] : bag.boosters.oneShot) check(Goods::Booster, id, amount);
  check(Goods::Fuel, "", bag.boosters.fuelTokens);
  for (const auto& [tokens, converted] : bag.convertableRewards.mentorTokens)
    check(Goods::MentorTokens, tokens.id, tokens.amount);
  for (const auto& [tokens, converted] : bag.convertableRewards.bikeRankTokens)
    check(Goods::BikeTokens, tokens.id, tokens.amount);
  for (const std::string& id : bag.bikes) check(Goods::Bike, id);
  for (const std::string& id : bag.victoryAnimations) check(Goods::VictoryAnimation, id);
  for (const std::string& id : bag.trailEffects) check(Goods::Trail, id);
  for (const std::string& id : bag.gameEvents) check(Goods::GameEvent, id);
  // These are groups, which IsKnown can't judge, as it expects the id of a piece. A group counts
  // as known when at least one piece belongs to it.
  for (const std::string& group : bag.unlocks)
    if (Tables().clothing->FindWithUnlockGroup(group).empty())
      throw UnknownReward(Describe(Goods::Clothing, group));
  for (const std::string& id : bag.bikeSkins) {
    // Goes before the lookup of the bike, which relies on the paint job being found.
    check(Goods::Skin, id);
    const std::string& bikeId = game::BikeSkinData::Find(id)->bikeId;
    // A bike in the same bag will do, so the two can be given together.
    if (!Player().bikes.Contains(bikeId) && !Contains(bag.bikes, bikeId))
      throw UnknownReward(Describe(Goods::Skin, id) + " without its bike");
  }
}

}  // namespace server
