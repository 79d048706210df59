#pragma once

#include <string>
#include <vector>

#include "game/data/goals/challenge_data.h"
#include "server/calendar/calendar.h"
#include "server/requests/request.h"

namespace server {

// content/server/challenge.json: what every day's challenge is made of.
struct ChallengePlan {
  struct Step {
    FIELDS(Step, skill, power, box, gold)
    float skill = 0;  // that the host shows on the player's own bike, see Course
    float power = 1;  // of the host's bike, next to the player's; only for show
    std::string box;  // also the look of a reward in gold
    int gold = 0;     // in the first tier, and as much again in each other one
  };
  struct Host {
    FIELDS(Host, character, babble)
    std::string character;
    game::ChallengeBabbleData babble;
  };
  FIELDS(ChallengePlan, attempts, retryPrice, races, hosts)
  int attempts = 1;
  game::PriceMap retryPrice;  // of the first; each further one costs as much more
  std::vector<Step> races;
  std::vector<Host> hosts;

  // The challenge of a day, as hard for this player as for any other: it follows from the bikes that he has.
  game::ChallengeData Of(Request& request, const Period& day) const;
  const game::ChallengeBabbleData& LinesOf(const std::string& character) const;

  static std::string IdOf(const Period& day);
};

}  // namespace server
