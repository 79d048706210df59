#pragma once

#include "engine/core/type.h"

namespace game {

// What counters show and icons fly for.
enum class ResourceType {
  SoftCurrency,
  HardCurrency,
  Fuel,
  EventRewardPoints,
  EventVouchers,
  TechPointsVVL,  // of the tech tree without a brand
  TechPointsKTM,
  ReputationTrophies,
  StoreTokens,
  SeasonPoints,
  AchievementPoints,
};
ENUM_NAMES(ResourceType, SoftCurrency, HardCurrency, Fuel, EventRewardPoints, EventVouchers, TechPointsVVL,
           TechPointsKTM, ReputationTrophies, StoreTokens, SeasonPoints, AchievementPoints)

}  // namespace game
