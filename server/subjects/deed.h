#pragma once

#include <string>

#include "engine/core/type.h"

namespace server {

struct RaceResult;

// Something that a player has done and the server has booked. Missions and achievements count these, and
// their tables name the kinds.
//
// A new kind that is counted in a race is also a count in RaceCounters, which SessionScore raises where the
// rider does it, and a line in ReportDeeds() of race_results.cpp. riders/activity.cpp says how often invented
// riders do it.
struct Deed {
  enum class Kind {
    RaceFinished,
    RaceWon,
    Stars,
    Boosts,
    FlawlessCorners,  // of three stars, as the next
    DownhillLandings,
    Scrubs,
    PerfectScrubs,
    Tricks,
    PerfectTricks,
    CashEarned,  // in a race, as the next two
    TechPointsEarned,
    ReputationEarned,
    BikeUnlocked,
    BikeBought,
    PartUpgraded,
    RankRaised,
    SkinBought,
    MentorUpgraded,
    BoxOpened,
  };

  Kind kind;
  int amount = 1;                    // above 0
  std::string bikeId;                // ridden, bought or upgraded
  std::string itemId;                // the trick, part, paint job, mentor or box
  const RaceResult* race = nullptr;  // in which it was done
};
ENUM_NAMES(Deed::Kind, RaceFinished, RaceWon, Stars, Boosts, FlawlessCorners, DownhillLandings, Scrubs,
           PerfectScrubs, Tricks, PerfectTricks, CashEarned, TechPointsEarned, ReputationEarned, BikeUnlocked,
           BikeBought, PartUpgraded, RankRaised, SkinBought, MentorUpgraded, BoxOpened)

}  // namespace server
