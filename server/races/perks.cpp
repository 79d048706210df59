/*
 * Decides by chance which perks of a paint job work in a race, and what they add. RollPerk picks a
 * multiplier and WithPerk applies it to an amount; they are apart so that one roll can serve
 * several amounts. RollFlatPerks rolls the presents and has TokenOf say what each consists of.
 * Every call rolls anew, so a caller has to keep the outcome.
 */
#include "server/races/perks.h"

#include <cstdlib>

#include "engine/math/numbers.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_constants.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "server/rewards/goods.h"

namespace server {

namespace {

using Category = game::FlatPerkOutcome::ItemCategory;

// rollChance is a percentage: 30 fires in about 30 of 100 rolls.
bool Fires(const game::BikeSkinPerkData& perk) { return engine::Random::Range(0, 100) < perk.rollChance; }

// A mentor of the player who has a use for tokens; "" when there is none.
std::string AnyMentor(const game::PlayerData& player) {
  std::vector<std::string> willing;
  for (const auto& [id, track] : player.mentors)
    if (IsWanted(Goods::MentorTokens, id)) willing.push_back(id);
  return willing.empty() ? "" : game::Algorithms::RandomEntry(willing);
}

// What the present consists of; "" when the player has no use for it.
std::string TokenOf(Category category, const game::PlayerData& player, const game::BikeData& bike) {
  // Only tokens depend on whether the player wants them; currencies and fuel are given regardless.
  switch (category) {
    case Category::SoftCurrency:
      return game::KEY_CURRENCY_SOFT;
    case Category::HardCurrency:
      return game::KEY_CURRENCY_HARD;
    case Category::StoreTokens:
      return game::KEY_CURRENCY_STORE_TOKENS;
    case Category::Fuel:
      return "FUEL";
    case Category::MentorToken:
      return AnyMentor(player);
    case Category::BikeToken:
      return IsWanted(Goods::BikeTokens, bike.id) ? bike.id : "";
    case Category::Undefined:
      break;
  }
  return "";
}

}  // namespace

const game::BikeSkinPerkData* RollPerk(const game::BikeSkinData* skin, std::string_view category) {
  if (!skin) return nullptr;
  // The first perk that fires wins, and one that fails leaves the next of its category a roll of
  // its own. Two with a chance of 50 give a perk in about 75 of 100 races.
  for (const game::BikeSkinPerkData* perk : skin->Perks())
    if (perk->category == category && Fires(*perk)) return perk;
  return nullptr;
}

game::ResourceYield WithPerk(float amount, const game::BikeSkinPerkData* perk) {
  game::ResourceYield yield{engine::RoundToInt(amount), 0, ""};
  if (!perk) return yield;
  yield.perkId = perk->id;
  // The value is the whole multiplier, so 1 is taken off for what comes on top. An amount of 119.6
  // becomes a base of 120, and "1.5" adds 120 * 0.5 = 60.
  yield.perkGain = engine::RoundToInt(yield.baseGain * (std::strtof(perk->value.c_str(), nullptr) - 1));
  return yield;
}

std::vector<game::FlatPerkOutcome> RollFlatPerks(const game::PlayerData& player, const game::BikeData& bike) {
  std::vector<game::FlatPerkOutcome> presents;
  const game::BikeSkinData* skin = player.GetSelectedSkin(&bike);
  if (!skin) return presents;
  for (const game::BikeSkinPerkData* perk : skin->Perks()) {
    game::FlatPerkOutcome present{perk->id, perk->category, "", std::atoi(perk->value.c_str())};
    // Perks of other categories are passed over before a roll is spent on them.
    if (present.DeserializeCategory() == Category::Undefined || !Fires(*perk)) continue;
    present.tokenId = TokenOf(present.DeserializeCategory(), player, bike);
    // A present that fired but is of no use is dropped, not replaced by another.
    if (!present.tokenId.empty()) presents.push_back(present);
  }
  return presents;
}

}  // namespace server
