#pragma once

#include <cstdint>
#include <string>

#include "game/telemetry/analytics/analytics_event.h"

// What most events carry along, so that all of them can be grouped in the same ways. The defaults are what is
// reported before the player's record is there. AnalyticsService fills them.
namespace game {

struct PlayerAnalyticsData {
  std::string currentReputation = "0", highestReputation = "0";
  int64_t racesFinished = -1, racesWon = -1;
  int missionsCompleted = 0;                              // nothing counts them
  engine::OrderedMap<std::string, int> earnedTechPoints;  // by tech tree
  int purchaseCount = -1;
  int64_t ltvEstimatedUsdCents = -1;
  int unlockedBikesCount = 0, unlockedSkinsCount = 0, unlockedVictoryAnimationsCount = 0;
  int teamId = -1;

  AnalyticsParameters GetParams() const;
};

struct GameSessionAnalyticsData {
  std::string gameMode = "null", trackName = "null";
  int reputation = -1, maxReputation = -1;
  std::string league = "null";
  int currentFuel = -1;
  int unlockedBikesCount = -1, unlockedSkinsCount = -1, unlockedVictoryAnimations = 0;
  int teamId = -1;

  AnalyticsParameters GetParams() const;
};

struct PerformanceData {
  std::string scene, deviceName, gpuName, cpuType;
  int cpuCoreCount = 0;
  std::string osVersion;
  double averageFrameTime = 0, maxFrameTime = 0, averageGPUTime = 0, maxGPUTime = 0;  // milliseconds
  int frameSpikes = 0;

  AnalyticsParameters GetParams() const;
};

}  // namespace game
