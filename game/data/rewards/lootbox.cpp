/*
 * Adds up bags of goods and writes them out as text. Amounts with the same key or token id are
 * merged into one entry, while lists of ids are simply joined. For the text, each kind of goods
 * goes through Listed, which picks the LineOf overload that fits the entry.
 */
#include "game/data/rewards/lootbox.h"

#include "game/data/amounts.h"

namespace game {

namespace {
void AddAmounts(engine::OrderedMap<std::string, int>& sum, const engine::OrderedMap<std::string, int>& more) {
  for (const auto& [key, amount] : more) AddTo(sum[key], amount);
}

void AddTokens(std::vector<ConvertableReward>& sum, const std::vector<ConvertableReward>& more) {
  for (const ConvertableReward& reward : more) {
    bool known = false;
    for (ConvertableReward& held : sum) {
      // Tokens are matched by the id they had before any conversion.
      if (held.defaultReward.id != reward.defaultReward.id) continue;
      AddTo(held.defaultReward.amount, reward.defaultReward.amount);
      known = true;
    }
    // A token id that is new to the sum comes over whole, with its conversion if it has one.
    if (!known) sum.push_back(reward);
  }
}

// Ids that both lists hold appear twice in the result.
void AddAll(std::vector<std::string>& sum, const std::vector<std::string>& more) {
  sum.insert(sum.end(), more.begin(), more.end());
}

std::string LineOf(const std::pair<std::string, int>& entry) {
  return entry.first + ": " + std::to_string(entry.second);
}
std::string LineOf(const std::string& id) { return id; }
std::string LineOf(const ConvertableReward& tokens) { return tokens.ToString(); }
std::string LineOf(const Alert& alert) { return alert.ToString(); }

// The LineOf overloads must stay above this template, because for pairs and strings its body finds
// only those declared before it. An empty list gives its heading and "None" on one line.
template <class List>
std::string Listed(const char* heading, const List& entries) {
  std::string text = heading;
  for (const auto& entry : entries) text += "\n  " + LineOf(entry);
  return entries.empty() ? text + "None" : text;
}
}  // namespace

// Five tokens "a" turned into 100 of "b" read "a: 5 Converts to -> b: 100".
std::string ConvertableReward::ToString() const {
  std::string text = LineOf(std::pair(defaultReward.id, defaultReward.amount));
  return convertedReward
             ? text + " Converts to -> " + LineOf(std::pair(convertedReward->id, convertedReward->amount))
             : text;
}

void ConvertableRewards::Append(const ConvertableRewards& other) {
  AddTokens(mentorTokens, other.mentorTokens);
  AddTokens(bikeRankTokens, other.bikeRankTokens);
}

bool LootboxReward::Empty() const {
  return currencies.empty() && techPoints.empty() && convertableRewards.Empty() && boosters.fuelTokens == 0 &&
         boosters.oneShot.empty() && unlocks.empty() && bikes.empty();
}

void LootboxReward::Append(const LootboxReward& other) {
  AddAmounts(currencies, other.currencies);
  AddAmounts(techPoints, other.techPoints);
  convertableRewards.Append(other.convertableRewards);
  AddAmounts(boosters.oneShot, other.boosters.oneShot);
  AddTo(boosters.fuelTokens, other.boosters.fuelTokens);
  AddAll(gameEvents, other.gameEvents);
  AddAll(unlocks, other.unlocks);
  AddAll(bikeSkins, other.bikeSkins);
  AddAll(bikes, other.bikes);
}

std::string LootboxReward::ToString() const {
  // Fuel is a bare number, so it is put into a list of one for Listed; at 0 the list stays empty
  // and prints "None".
  std::vector<std::pair<std::string, int>> fuel;
  if (boosters.fuelTokens != 0) fuel.emplace_back("FUEL", boosters.fuelTokens);
  return Listed("Currencies: ", currencies) + Listed("\nTech Points: ", techPoints) +
         Listed("\nMentor Tokens: ", convertableRewards.mentorTokens) +
         Listed("\nBike rank tokens: ", convertableRewards.bikeRankTokens) + Listed("\nBoosters: ", fuel) +
         Listed("\nOneTime:", boosters.oneShot) + Listed("\nGame Events: ", gameEvents) +
         Listed("\nBikes: ", bikes) + Listed("\nBike Skins: ", bikeSkins) + Listed("\nUnlocks: ", unlocks) +
         Listed("\nNew Alerts:", newAlerts) + Listed("\nVictory Animations:", victoryAnimations) +
         Listed("\nTrail Effects:", trailEffects);
}

}  // namespace game

// The header declares this instantiation extern, so files that include it need this definition to
// link.
template const engine::Type& engine::TypeOf<game::LootboxReward>();
