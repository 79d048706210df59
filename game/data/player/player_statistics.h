/*
 * Holds a player's purchase figures and race counters as plain records without logic, which
 * PlayerData keeps together as its `statistics`. The two halves change separately:
 * UpdatePurchaseStatistics takes the answer to a purchase, UpdateGamePlayStatistics the outcome of
 * a race.
 */
#pragma once

#include <string>

#include "engine/core/type.h"

namespace game {

// Computed by the server; the game only replaces the whole block.
struct PurchaseStatistics {
  // Each member stands both here and in its declaration below, so a change to one needs the other.
  FIELDS(PurchaseStatistics, firstPurchase, firstPurchaseEstimatedUsdCents, firstPurchaseTimestamp,
         largestPurchase, largestPurchaseEstimatedUsdCents, largestPurchaseTimestamp, latestPurchase,
         latestPurchaseEstimatedUsdCents, latestPurchaseTimestamp, purchaseCount, ltvEstimateUsdCents)
  std::string firstPurchase;
  // Amounts are whole US cents: 499 stands for 4.99 dollars.
  int firstPurchaseEstimatedUsdCents = 0;
  int64_t firstPurchaseTimestamp = 0;
  std::string largestPurchase;
  int largestPurchaseEstimatedUsdCents = 0;
  int64_t largestPurchaseTimestamp = 0;
  std::string latestPurchase;
  int latestPurchaseEstimatedUsdCents = 0;
  int64_t latestPurchaseTimestamp = 0;
  int purchaseCount = 0;
  int ltvEstimateUsdCents = 0;
};

// Ladder races finished and won, also by bike.
struct GamePlayStatistics {
  FIELDS(GamePlayStatistics, racesFinished, racesWon, earnedTechPoints, racesFinishedWithBike,
         racesWonWithBike)
  int racesFinished = 0, racesWon = 0;
  engine::OrderedMap<std::string, int> earnedTechPoints, racesFinishedWithBike, racesWonWithBike;
};

struct PlayerStatistics {
  FIELDS(PlayerStatistics, purchases, gameplay)
  PurchaseStatistics purchases;
  GamePlayStatistics gameplay;
};

}  // namespace game
