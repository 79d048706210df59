#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/core/type.h"

namespace game {

// What a rider has done in a race, for the missions that count it. The result of the race tells the server
// each count under its name here.
struct RaceCounters {
  FIELDS(RaceCounters, starCount, timesBoostGained, timesFlawlessCorners, timesLandedDownhill, timesScrubs,
         timesPerfectScrubs, timesTricks, timesPerfectTricks)
  int starCount = 0;
  int timesBoostGained = 0;
  int timesFlawlessCorners = 0;  // drifts of three stars
  int timesLandedDownhill = 0;   // landings of three stars
  int timesScrubs = 0, timesPerfectScrubs = 0;
  int timesTricks = 0, timesPerfectTricks = 0;
  std::string trickName;  // which trick they were; no count, so it isn't listed above

  void ForEach(const std::function<void(std::string_view name, int& count)>& visit);
};

}  // namespace game
