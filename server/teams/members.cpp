/*
 * Answers the requests by which players find, found, join, leave and manage teams. A refused
 * request gets the caller's present team state with an error key added, while a change is answered
 * by reading the state again through Load; leaving alone answers with nothing. Managing others
 * goes through Subordinate, which finds the member within the caller's own team and asks the
 * game's permission rules about the two roles.
 */
#include <algorithm>

#include "engine/text/unicode.h"
#include "game/data/data_constants.h"
#include "game/data/find.h"
#include "game/data/player/names.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/text.h"
#include "server/calendar/dice.h"
#include "server/storage/account.h"
#include "server/storage/database.h"
#include "server/subjects/subject.h"
#include "server/teams/team_routes.h"
#include "server/teams/team_walk.h"

namespace server {

namespace {

using game::MemberPermissions;
using game::TeamMember;

// What the game learns of its team, with the reason when something was refused.
game::TeamsTrack TrackOf(Request& request) {
  game::TeamsTrack track;
  const auto member = MembershipOf(request, request.playerId);
  if (!member) return track;
  // State() replaces the whole track, so the fields below have to be filled after it.
  track = TeamVisit(request, *member).State();
  track.team = ContentOf(request, member->team);
  track.permissions = MemberPermissions::ForRole(track.team->FindPlayer()->role);
  track.seasonBadges = track.team->teamSeasonBadges;
  return track;
}

// The reason is the tail of a text key: "FULL" becomes TEAM_ERROR_FULL. A new reason therefore
// needs a text under that key.
Answer Refused(Request& request, std::string_view reason) {
  game::TeamsTrack track = TrackOf(request);
  track.error = game::TeamError{"TEAM_ERROR_TITLE", "TEAM_ERROR_" + std::string(reason)};
  return Json(track);
}

Answer Load(Request& request) { return WithStates(request, TrackOf(request)); }

bool IsFull(const game::TeamInfo& team) { return team.teamSize >= team.maxSize; }

// Without terms, teams with a free seat, others every hour. Else all whose name has them.
Answer Search(Request& request) {
  constexpr size_t kMost = 20;
  const std::string terms =
      engine::ToLowerCase(game::Trimmed(request.Body<game::SearchTeamRequest>().searchTerms));
  game::AvailableTeams answer;
  for (int team : AllTeams(request)) answer.teams.push_back(InfoOf(request, team));
  if (terms.empty()) {
    std::erase_if(answer.teams, IsFull);
    // The dice are seeded with the player and the hour, so he sees the same order when he searches
    // again within the hour, and another player sees a different shuffle.
    Dice(request.worldSeed, "search", request.playerId, request.now / kHour).Shuffle(answer.teams);
  } else {
    std::erase_if(answer.teams, [&terms](const game::TeamInfo& team) {
      return engine::ToLowerCase(team.teamName).find(terms) == std::string::npos;
    });
    // A search by name keeps full teams but moves them behind those with seats, so the cut below
    // drops them first.
    std::ranges::stable_partition(answer.teams, std::not_fn(IsFull));
  }
  if (answer.teams.size() > kMost) answer.teams.resize(kMost);
  return Json(answer);
}

Answer JoinTeam(Request& request) {
  const auto team = static_cast<int>(request.Body<game::JoinTeamRequest>().teamId);
  // The order of the checks decides which reason is given when several apply. It also means that
  // CrewOf is asked only about a team that exists.
  if (MembershipOf(request, request.playerId)) return Refused(request, "IN_TEAM");
  if (!TeamExists(request, team)) return Refused(request, "GONE");
  if (CrewOf(request, team).Size() >= SeatsIn(request)) return Refused(request, "FULL");
  Join(request, team, TeamMember::TEAM_ROLE_MEMBER);
  return Load(request);
}

game::CreateTeamRequest ProfileIn(const Request& request) {
  auto profile = request.Body<game::CreateTeamRequest>();
  // Trimmed here once, so that the checks in WrongWith and the text that is stored agree.
  for (std::string* words : {&profile.teamName, &profile.description}) *words = game::Trimmed(*words);
  return profile;
}

// Name and crest are what others see.
std::string_view WrongWith(const Request& request, const game::CreateTeamRequest& profile, int own) {
  // An empty result means that nothing is wrong. `own` is left out when names are compared, so
  // that a team can keep its name or change only its case; Create passes 0, having no team yet.
  const game::ProfileDatabase& offered = game::DataManager::TeamProfileDatabase();
  const std::string& color = profile.teamIcon.backgroundColor.key;
  if (!game::IsValidName(profile.teamName, game::TEAM_NAME_MAX_CHARACTERS)) return "NAME";
  if (!profile.description.empty() &&
      !game::IsValidName(profile.description, game::TEAM_DESCRIPTION_MAX_CHARACTERS))
    return "DESCRIPTION";
  // The sprite must be one on offer, whereas a missing colour is accepted.
  if (!game::FindById(offered.sprites, profile.teamIcon.id) ||
      (!color.empty() && !game::FindById(offered.backgroundColors, color)))
    return "ICON";
  for (int team : AllTeams(request))
    if (team != own && game::EqualIgnoringCase(ProfileOf(request, team).name, profile.teamName))
      return "NAME_TAKEN";
  return {};
}

Answer Create(Request& request) {
  const game::CreateTeamRequest profile = ProfileIn(request);
  // Both checks come before FoundTeam, so a refused founder leaves no team without members behind.
  if (MembershipOf(request, request.playerId)) return Refused(request, "IN_TEAM");
  if (std::string_view wrong = WrongWith(request, profile, 0); !wrong.empty()) return Refused(request, wrong);
  Join(request, FoundTeam(request, profile, RegionOf(request.account->player.language)),
       TeamMember::TEAM_ROLE_LEADER);
  return Load(request);
}

Answer Leave(Request& request) {
  // Leaving without a team is no error, so a repeated request gets the same answer and changes
  // nothing.
  if (const auto member = MembershipOf(request, request.playerId)) EndMembership(request, *member);
  return {};
}

Answer Edit(Request& request) {
  const game::CreateTeamRequest profile = ProfileIn(request);
  const auto member = MembershipOf(request, request.playerId);
  if (!member) return Refused(request, "NO_TEAM");
  if (!MemberPermissions::ForRole(member->role).canEdit) return Refused(request, "NO_RIGHT");
  if (std::string_view wrong = WrongWith(request, profile, member->team); !wrong.empty())
    return Refused(request, wrong);
  SetProfile(request, member->team, profile);
  return Load(request);
}

// Whom a request is about, when the caller has the right: the rules are those of the game.
using Right = bool (MemberPermissions::*)(const TeamMember*) const;
std::optional<Membership> Subordinate(Request& request, Right right) {
  const auto caller = MembershipOf(request, request.playerId);
  if (!caller) return {};
  // Only the caller's own team is walked, so the id of a member elsewhere finds nobody. An empty
  // result can mean that the caller has no team, that the member isn't there or that the right is
  // missing; RefusedToManage tells these apart for the message.
  for (const Membership& other : PlayersIn(request, caller->team)) {
    const TeamMember member{.id = other.id, .role = other.role, .isPlayer = other.id == caller->id};
    if (other.id == request.Number("membershipId") &&
        (MemberPermissions::ForRole(caller->role).*right)(&member))
      return other;
  }
  return {};
}

// He may have left a moment ago.
bool IsGone(Request& request) {
  // A caller without a team gives false here, and so is told NO_RIGHT.
  const auto caller = MembershipOf(request, request.playerId);
  return caller && std::ranges::none_of(PlayersIn(request, caller->team), [&](const Membership& other) {
           return other.id == request.Number("membershipId");
         });
}

Answer RefusedToManage(Request& request) {
  return Refused(request, IsGone(request) ? "MEMBER_GONE" : "NO_RIGHT");
}

Answer Kick(Request& request) {
  const auto member = Subordinate(request, &MemberPermissions::CanKick);
  if (!member) return RefusedToManage(request);
  EndMembership(request, *member);
  return Load(request);
}

// A co-leader who is made the leader changes places with him.
Answer Promote(Request& request) {
  const auto member = Subordinate(request, &MemberPermissions::CanPromote);
  // The step follows from the member's present role: a member becomes co-leader, a co-leader
  // leader. The request must name that same role. If two leading players promote a member at once,
  // the second request still says co-leader while the step is now to leader, and it is refused
  // instead of giving the lead away.
  const bool toTheTop = member && member->role == TeamMember::TEAM_ROLE_CO_LEADER;
  const std::string_view role = toTheTop ? TeamMember::TEAM_ROLE_LEADER : TeamMember::TEAM_ROLE_CO_LEADER;
  if (!member || request.Get("targetRole") != role) return RefusedToManage(request);
  // The caller steps down before the other rises, so the team doesn't have two leaders in between.
  if (toTheTop)
    SetRole(request, MembershipOf(request, request.playerId)->id, TeamMember::TEAM_ROLE_CO_LEADER);
  SetRole(request, member->id, role);
  return Load(request);
}

Answer Demote(Request& request) {
  const auto member = Subordinate(request, &MemberPermissions::CanDemote);
  // Demotion has one goal only, the plain member. Whether the member's present role allows it is
  // for CanDemote to say.
  if (!member || request.Get("targetRole") != TeamMember::TEAM_ROLE_MEMBER) return RefusedToManage(request);
  SetRole(request, member->id, TeamMember::TEAM_ROLE_MEMBER);
  return Load(request);
}

Answer Overview(Request& request) {
  const int team = request.Number("teamId");
  // Anybody may look at a team, so no membership is asked for. One that is gone gives an empty
  // response and no error.
  if (!TeamExists(request, team)) return Json(game::TeamOverviewResponse{});
  return Json(game::TeamOverviewResponse{OpenBoardOf(request, team), ContentOf(request, team)});
}

}  // namespace

game::TeamProgress OpenBoardOf(const Request& request, int team) {
  const TeamRun run = RunOf(request, team);
  // The last board is the open one. The membership carries nothing but the team, since the one who
  // looks need not belong to it.
  return TeamVisit::ProgressOf(run.boards.back(), run.score, {.team = team});
}

std::vector<Route> MemberRoutes() {
  return {{"GET", "/api/team", Load},           {"POST", "/api/team/search", Search},
          {"POST", "/api/team/join", JoinTeam}, {"POST", "/api/team/create", Create},
          {"POST", "/api/team/leave", Leave},   {"POST", "/api/team/edit", Edit},
          {"POST", "/api/team/kick", Kick},     {"POST", "/api/team/promote", Promote},
          {"POST", "/api/team/demote", Demote}, {"GET", "/api/team/overview", Overview}};
}

}  // namespace server
