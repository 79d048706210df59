#pragma once

#include "server/requests/request.h"
#include "server/subjects/deed.h"
#include "server/teams/team_store.h"

namespace server {

// members.cpp: finding, founding and leaving teams, and who may do what in them.
std::vector<Route> MemberRoutes();
game::TeamProgress OpenBoardOf(const Request& request, int team);  // as those outside see it

// missions.cpp: what races do for the team, and what its boards have earned.
std::vector<Route> MissionRoutes();
void CountForTeam(Request& request, const Deed& deed);

// seasons.cpp: the ends of rounds and seasons, and the leaderboards.
std::vector<Route> SeasonRoutes();
void SettleRounds(Request& request);  // those that have ended since anybody was here
void TakeNews(Request& request);      // what they have brought the calling player

// regions.cpp: teams carry the flag of their founder's language.
std::string RegionOf(std::string_view language);
bool AreNeighbours(std::string_view region, std::string_view other);

}  // namespace server
