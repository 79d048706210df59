#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/data/teams/teams.h"
#include "server/requests/request.h"
#include "server/teams/team_run.h"

// Teams as the database and the world have them. Those of the other riders have the ids from 1; players can
// join them, but they lead only those that they have founded.
namespace server {

// A player's seat in a team.
struct Membership {
  int id = 0, team = 0;
  int64_t player = 0;
  std::string role;
  int64_t joinedAt = 0, lastSeenAt = 0;
};

std::optional<Membership> MembershipOf(const Request& request, int64_t player);
std::vector<Membership> PlayersIn(const Request& request, int team);  // who joined first comes first
Membership Join(const Request& request, int team, std::string_view role);
void SetRole(const Request& request, int membership, std::string_view role);
// Ends his chat too. A team that he led gets its next leader, and one that is empty now is gone.
void EndMembership(const Request& request, const Membership& member);

// Who leads after the leader has gone, or the end of a team without anybody. Leaving does this already; a
// damaged database may have lost members, too.
void PutInOrder(const Request& request, int team);

bool TeamExists(const Request& request, int team);
bool IsOfOtherRiders(const Request& request, int team);
std::vector<int> AllTeams(const Request& request);
int SeatsIn(const Request& request);
int FoundTeam(const Request& request, const game::CreateTeamRequest& profile, const std::string& region);
void SetProfile(const Request& request, int team, const game::CreateTeamRequest& profile);

// They throw for an id that is none.
game::TeamContent ProfileOf(const Request& request, int team);  // without members
game::TeamContent ContentOf(const Request& request, int team);
game::TeamInfo InfoOf(const Request& request, int team);

// How far the team has come by now, or was at an earlier time that nobody has looked beyond yet.
Crew CrewOf(const Request& request, int team);
TeamRun RunOf(const Request& request, int team);
TeamRun RunOf(const Request& request, int team, int64_t time);
void StoreRun(const Request& request, int team, const TeamRun& run);

}  // namespace server
