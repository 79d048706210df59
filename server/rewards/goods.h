#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "game/data/rewards/lootbox.h"

// The kinds of things that a bag can hold, for the current player.
namespace server {

enum class Goods {
  Currency,
  TechPoints,
  Fuel,
  Booster,
  MentorTokens,
  BikeTokens,
  Bike,
  Skin,
  Clothing,
  VictoryAnimation,
  Trail,
  GameEvent,
};
ENUM_NAMES(Goods, Currency, TechPoints, Fuel, Booster, MentorTokens, BikeTokens, Bike, Skin, Clothing,
           VictoryAnimation, Trail, GameEvent)

// A table promises what no table knows.
class UnknownReward : public std::runtime_error {
 public:
  explicit UnknownReward(const std::string& what) : std::runtime_error("unknown reward: " + what) {}
};

bool IsKnown(Goods kind, const std::string& id);  // fuel has no id
// Would the player get anything out of it? Not what he owns or has only to collect, nor a paint job without
// its bike.
bool IsWanted(Goods kind, const std::string& id);
// How many more tokens a mentor or a bike takes to its last level.
int TokensWanted(Goods kind, const std::string& id);
// What a box chooses from when it names nothing: the trees of his bikes, his mentors, his bikes.
std::vector<std::string> OwnChoices(Goods kind);

game::LootboxReward& Put(game::LootboxReward& bag, Goods kind, const std::string& id, int amount = 1);
// All that is in another bag, also the cosmetics and alerts, which LootboxReward's own Append leaves out and
// its Empty doesn't see.
void Add(game::LootboxReward& bag, const game::LootboxReward& more);
bool HoldsNothing(const game::LootboxReward& bag);
void Check(const game::LootboxReward& bag);  // throws unless all of it can be given

}  // namespace server
