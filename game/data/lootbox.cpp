/*
 * Merges one loot reward into another and tells whether a reward holds anything. Append adds up
 * amounts under the same key and tokens with the same default reward id, and joins the plain lists
 * end to end. The other reward is left unchanged.
 */
#include "game/data/lootbox.h"

namespace game {

namespace {
void AddAmounts(engine::OrderedMap<std::string, int>& sum, const engine::OrderedMap<std::string, int>& more) {
  for (const auto& [key, amount] : more) sum[key] += amount;
}

void AddTokens(std::vector<ConvertableReward>& sum, const std::vector<ConvertableReward>& more) {
  for (const ConvertableReward& reward : more) {
    bool known = false;
    for (ConvertableReward& held : sum) {
      // Only the id is compared, and only the amount changes: 3 held and 4 more give 7, while the
      // held entry's other fields stay.
      if (held.defaultReward.id != reward.defaultReward.id) continue;
      held.defaultReward.amount += reward.defaultReward.amount;
      known = true;
    }
    // A token added here is found by later rounds, so repeats within more are merged too.
    if (!known) sum.push_back(reward);
  }
}

void AddAll(std::vector<std::string>& sum, const std::vector<std::string>& more) {
  // Duplicates are kept. The two lists must be different objects, since insert can't take a range
  // from its own vector.
  sum.insert(sum.end(), more.begin(), more.end());
}
}  // namespace

void ConvertableRewards::Append(const ConvertableRewards& other) {
  AddTokens(mentorTokens, other.mentorTokens);
  AddTokens(bikeRankTokens, other.bikeRankTokens);
}

bool LootboxReward::Empty() const {
  // Entries count even with an amount of 0. A reward with nothing but gameEvents or bikeSkins
  // counts as empty.
  return currencies.empty() && techPoints.empty() && convertableRewards.Empty() && boosters.fuelTokens == 0 &&
         boosters.oneShot.empty() && unlocks.empty() && bikes.empty();
}

void LootboxReward::Append(const LootboxReward& other) {
  AddAmounts(currencies, other.currencies);
  AddAmounts(techPoints, other.techPoints);
  convertableRewards.Append(other.convertableRewards);
  AddAmounts(boosters.oneShot, other.boosters.oneShot);
  boosters.fuelTokens += other.boosters.fuelTokens;
  AddAll(gameEvents, other.gameEvents);
  AddAll(unlocks, other.unlocks);
  AddAll(bikeSkins, other.bikeSkins);
  AddAll(bikes, other.bikes);
}

}  // namespace game
