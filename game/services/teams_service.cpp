/*
 * Keeps the one local copy of the team's state, teams_, and exchanges it with the server. Whole
 * states go through Store, which also renews the pointer in DataContext and the mission targets.
 * Edits, kicks and role changes alter teams_ at once and are then posted; a refusal that is
 * reported puts the server's state back. The routines for searches, leaderboards and overviews
 * leave their results in public static fields, which callers read once the wait is over.
 */
#include "game/services/teams_service.h"

#include <algorithm>

#include "game/backend/requests/quietly.h"
#include "game/backend/requests/unsent.h"
#include "game/data/data_context.h"

namespace game {

SERVICE(20, TeamsService);

TeamsTrack* TeamsService::Teams() { return teams_ ? &*teams_ : nullptr; }
// Points into teams_, so it must be asked for again after an answer has been stored or the team
// has been left.
TeamContent* TeamsService::CurrentTeam() { return teams_ && teams_->team ? &*teams_->team : nullptr; }
const TeamIcon* TeamsService::CurrentTeamIcon() { return CurrentTeam() ? &CurrentTeam()->teamIcon : nullptr; }

bool TeamsService::IsTeamsDataOutdated() {
  // The ratio of 60 makes the count fractional minutes: an age of 9.5 is still fresh, 10 is
  // outdated.
  std::chrono::duration<float, std::ratio<60>> age = std::chrono::steady_clock::now() - lastFullQuery_;
  return !FullTeamsQueried || age.count() >= TEAMS_DATA_LIFETIME_MINUTES;
}

// The order matters: the context's pointer and the targets are both derived from teams_, so it has
// to be filled first. The pointer is set each time because leaving a team has made it null.
void TeamsService::Store(const TeamsTrack& answer) {
  teams_ = answer;
  DataContext::Current().teams = Teams();
  OverrideMissionTargets();
}

bool TeamsService::Hook_CheckTeamError(const TeamError* error) {
  // Without a listener an error counts as none, and callers that branch on the result go on as
  // after a success.
  if (!error || !TeamErrorAction) return false;
  TeamErrorAction(*error);
  return true;
}

Routine TeamsService::Async_GetFullTeamData(RunsOn) {
  auto take = [](const TeamsTrack& answer) {
    claimedRewards_.clear();  // what a lost line has kept from the server can be claimed again
    Store(answer);
    Hook_CheckTeamError(answer.error ? &*answer.error : nullptr);
    FullTeamsQueried = true;
    lastFullQuery_ = std::chrono::steady_clock::now();
  };
  // Claims that still wait are delivered first; otherwise the fetched state could lack them and
  // offer the same rewards again.
  co_await Unsent::Delivered();
  Request request = Get<TeamsTrack>(Url("/api/team"), NetworkErrorCodes::TeamsData, take);
  co_await Succeeded(request);
}

Routine TeamsService::Async_CatchUpWithTeam(RunsOn host) {
  if (!CurrentTeam()) co_return;
  // Shared between the handler, which sets it, and this routine, which reads it after the wait.
  auto sentAway = std::make_shared<bool>(false);
  // The id is remembered because the player may change teams while the request is on its way; an
  // answer about the former team is then dropped.
  auto take = [sentAway, id = CurrentTeam()->id](const TeamOverviewResponse& answer) {
    if (!CurrentTeam() || CurrentTeam()->id != id) return;
    const TeamMember* player = answer.team ? answer.team->FindPlayer() : nullptr;
    *sentAway = !player;
    if (!player) return;
    // Only permissions and team are replaced. Claims and progress stay, unlike in Store, so
    // rewards in progress aren't disturbed.
    teams_->permissions = MemberPermissions::ForRole(player->role);
    teams_->team = answer.team;
    OverrideMissionTargets();
  };
  Request request =
      Get<TeamOverviewResponse>(Url("/api/team/overview", {{"teamId", std::to_string(CurrentTeam()->id)}}),
                                NetworkErrorCodes::TeamsOverview, take, Quietly());
  co_await Succeeded(request);
  // A member list without the player, or no team at all, means that he is out; only the full query
  // can tell what is true now.
  if (*sentAway) co_await Async_GetFullTeamData(host);
}

Routine TeamsService::Async_JoinTeam(RunsOn, int64_t teamId) {
  auto take = [](const TeamsTrack& answer) {
    Store(answer);
    FullTeamsQueried = true;
    lastFullQuery_ = std::chrono::steady_clock::now();
  };
  Request request = Post<TeamsTrack>(Url("/api/team/join"), NetworkErrorCodes::TeamsJoin, take,
                                     engine::ToJson(JoinTeamRequest{teamId}));
  co_await Succeeded(request);
}

Routine TeamsService::Async_CreateTeam(RunsOn, CreateTeamRequest team) {
  std::string body = engine::ToJson(team);
  // The request is captured by value, since the handler runs later and copies the entered name,
  // description and icon over those in the answer. With a reported error or no team, the time of
  // the last full query stays as it was.
  auto take = [team](const TeamsTrack& answer) {
    Store(answer);
    if (!Hook_CheckTeamError(answer.error ? &*answer.error : nullptr) && CurrentTeam()) {
      CurrentTeam()->name = team.teamName;
      CurrentTeam()->description = team.description;
      CurrentTeam()->teamIcon = team.teamIcon;
      FullTeamsQueried = true;
      lastFullQuery_ = std::chrono::steady_clock::now();
    }
  };
  Request request = Post<TeamsTrack>(Url("/api/team/create"), NetworkErrorCodes::TeamsCreate, take, body);
  co_await Succeeded(request);
}

Routine TeamsService::Async_LeaveTeam(RunsOn) {
  // Runs on the answer, so the team stays visible until then. Both are cleared together, or the
  // context would point at a state that is gone.
  auto left = [](const std::string&) {
    teams_.reset();
    DataContext::Current().teams = nullptr;
  };
  Request request = Network().SendPost(Url("/api/team/leave"), "", left);
  co_await Succeeded(request);
}

void TeamsService::SendChange(const std::string& url, long code, std::string body) {
  auto take = [](const TeamsTrack& answer) {
    // After a success the answer is ignored and the local change stands. Storing it then could
    // undo a later change that the server hadn't seen when it answered.
    if (Hook_CheckTeamError(answer.error ? &*answer.error : nullptr)) Store(answer);
  };
  Post<TeamsTrack>(url, code, take, std::move(body));
}

void TeamsService::SendSetTeamProfile(const std::string& name, const std::string& description,
                                      const TeamIcon& icon) {
  TeamContent* team = CurrentTeam();
  if (!team) return;
  const CreateTeamRequest change{name, description, icon};
  team->name = name;
  team->description = description;
  team->teamIcon = icon;
  SendChange(Url("/api/team/edit"), NetworkErrorCodes::TeamsEdit, engine::ToJson(change));
}

void TeamsService::SendKickMember(int membershipId) {
  TeamContent* team = CurrentTeam();
  if (!team) return;
  // Removed before the server has agreed; a reported refusal brings the member back with the whole
  // state.
  std::erase_if(team->members, [=](const TeamMember& member) { return member.id == membershipId; });
  SendChange(Url("/api/team/kick", {{"membershipId", std::to_string(membershipId)}}),
             NetworkErrorCodes::TeamsKick);
}

void TeamsService::SendPromoteMember(int membershipId) {
  ChangeRole(membershipId, "/api/team/promote", NetworkErrorCodes::TeamsPromote, &TeamMember::Promote);
}

void TeamsService::SendDemoteMember(int membershipId) {
  ChangeRole(membershipId, "/api/team/demote", NetworkErrorCodes::TeamsDemote, &TeamMember::Demote);
}

// Shared by promotion and demotion, which differ in path, error code and the method that is passed
// in. An unknown member changes nothing and sends nothing.
void TeamsService::ChangeRole(int membershipId, const char* path, long code, void (TeamMember::*change)()) {
  TeamMember* member = CurrentTeam() ? CurrentTeam()->FindMember(membershipId) : nullptr;
  if (!member) return;
  (member->*change)();
  // The role is read after the change, so targetRole is the new role and not the one that the
  // member had.
  SendChange(Url(path, {{"membershipId", std::to_string(membershipId)}, {"targetRole", member->role}}), code);
}

Routine TeamsService::Async_SearchTeams(RunsOn, std::string searchTerms) {
  // Marks the list as old without emptying it: the former teams stay in AvailableTeams until the
  // answer replaces them.
  AvailableTeamsQueried = false;
  auto take = [](game::AvailableTeams& answer) {
    AvailableTeams = std::move(answer.teams);
    AvailableTeamsQueried = true;
  };
  Request request = Post<game::AvailableTeams>(Url("/api/team/search"), NetworkErrorCodes::TeamsSearch, take,
                                               engine::ToJson(SearchTeamRequest{searchTerms}));
  co_await Succeeded(request);
}

Routine TeamsService::Async_GetTeamLeaderboard(RunsOn) {
  auto take = [](TeamsLeaderboardData& answer) { Leaderboards = std::move(answer); };
  Request request =
      Post<TeamsLeaderboardData>(Url("/api/team/leaderboard"), NetworkErrorCodes::TeamsLeaderboard, take);
  co_await Succeeded(request);
}

Routine TeamsService::Async_GetTeamOverview(RunsOn, int teamId) {
  // Emptied first, so that a failed request leaves nothing instead of the overview of another
  // team.
  LastTeamOverview.reset();
  auto take = [](const TeamOverviewResponse& answer) { LastTeamOverview = answer; };
  Request request = Get<TeamOverviewResponse>(Url("/api/team/overview", {{"teamId", std::to_string(teamId)}}),
                                              NetworkErrorCodes::TeamsOverview, take);
  co_await Succeeded(request);
}

}  // namespace game
