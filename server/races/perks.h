#pragma once

#include <string_view>
#include <vector>

#include "game/data/races/race_rewards.h"

namespace game {
class PlayerData;
struct BikeData;
struct BikeSkinData;
struct BikeSkinPerkData;
}  // namespace game

// What a paint job brings in a race besides its looks. Perks are rolled when the race is announced, once for
// all places; the game shows what has come of them.
namespace server {

// A multiplier of the paint job that has fired: "MULTIPLY_SOFT_CURRENCY". Null without one.
const game::BikeSkinPerkData* RollPerk(const game::BikeSkinData* skin, std::string_view category);
// The amount, with what the perk adds to it.
game::ResourceYield WithPerk(float amount, const game::BikeSkinPerkData* perk);
// The presents that don't depend on the place.
std::vector<game::FlatPerkOutcome> RollFlatPerks(const game::PlayerData& player, const game::BikeData& bike);

}  // namespace server
