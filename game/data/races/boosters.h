#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/races/game_mode.h"

namespace game {

// What a player holds of boosters.
struct BoosterTrack {
  FIELDS(BoosterTrack, oneShot, fuelTokens)
  engine::OrderedMap<std::string, int> oneShot;  // booster type to count
  int fuelTokens = 0;
};

// A one-shot multiplier of race rewards, used up one a race.
struct BoosterData {
  FIELDS(BoosterData, type, multiplier, gameMode)
  std::string type;  // "SOFT_CURRENCY", "TECH_POINTS"
  float multiplier = 0;
  std::string gameMode;  // "PVP_LADDER"

  static bool IsBoosterOn(std::string_view type);
  static int GetOneShotBoosterCount(std::string_view type);
  static bool AnimateBooster(std::string_view type);  // the count has changed since it was last shown
  static float GetBoosterMultiplierByType(std::string_view type, GameMode gameMode);
  static std::vector<const BoosterData*> GetBoostersByGameMode(GameMode gameMode);
  static void DecreaseBoostersByType(std::string_view type, GameMode gameMode);
};

}  // namespace game

extern template const engine::Type& engine::TypeOf<game::BoosterTrack>();
