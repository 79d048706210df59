#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/player/alert.h"
#include "game/data/races/boosters.h"

namespace game {

struct Reward {
  FIELDS(Reward, id, amount)
  std::string id;
  int amount = 0;
};

// Tokens, or the currency they were turned into because the player can't use them any more.
struct ConvertableReward {
  FIELDS(ConvertableReward, defaultReward, convertedReward)
  Reward defaultReward;
  std::optional<Reward> convertedReward;
  std::string ToString() const;
};

struct ConvertableRewards {
  FIELDS(ConvertableRewards, mentorTokens, bikeRankTokens)
  std::vector<ConvertableReward> mentorTokens, bikeRankTokens;
  bool Empty() const { return mentorTokens.empty() && bikeRankTokens.empty(); }
  void Append(const ConvertableRewards& other);
};

// A bag of goods. Every grant in the game arrives as one.
struct LootboxReward {
  FIELDS(LootboxReward, currencies, techPoints, boosters, convertableRewards, gameEvents, unlocks, bikeSkins,
         bikes, newAlerts, victoryAnimations, trailEffects)
  engine::OrderedMap<std::string, int> currencies;
  engine::OrderedMap<std::string, int> techPoints;  // by tech tree
  BoosterTrack boosters;
  ConvertableRewards convertableRewards;
  std::vector<std::string> gameEvents;
  std::vector<std::string> unlocks;
  std::vector<std::string> bikeSkins;
  std::vector<std::string> bikes;
  std::vector<Alert> newAlerts;
  std::vector<std::string> victoryAnimations;
  std::vector<std::string> trailEffects;

  bool Empty() const;  // paint jobs, cosmetics, game events and alerts don't count
  // Sums bags to show them together. Alerts and cosmetics are left out, so never book the sum.
  void Append(const LootboxReward& other);
  std::string ToString() const;
};

}  // namespace game

extern template const engine::Type& engine::TypeOf<game::LootboxReward>();
