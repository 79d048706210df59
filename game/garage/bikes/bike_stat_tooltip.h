#pragma once

#include <string>

#include "game/data/bikes/bike_data.h"

namespace game {

// Explains one statistic of a bike in a bubble: what it is good for, and what it is made of.
struct BikeStatTooltip {
  static std::string Text(BikeStats::Stat stat, int baseValue, int upgradeValue, int mentorsValue,
                          int nextLevelValue);
  static void Show(BikeStats::Stat stat, int baseValue, int upgradeValue, int mentorsValue,
                   int nextLevelValue);
};

}  // namespace game
