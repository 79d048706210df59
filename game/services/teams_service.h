#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/backend/requests/service_base.h"
#include "game/data/teams/teams.h"

namespace game {

// The player's team: its members, the board of missions that they work on together, and other teams to find.
// Screens read the state here; a change that the server refuses comes back with the whole state and an error.
class TeamsService : public Service<TeamsService> {
 public:
  static constexpr float TEAMS_DATA_LIFETIME_MINUTES = 10;

  explicit TeamsService(NetworkClient& client) : Service(client) {}

  // --- the own team
  static inline bool FullTeamsQueried = false;  // a whole state has come at least once
  static TeamsTrack* Teams();                   // null before that, and after leaving
  static TeamContent* CurrentTeam();            // null without a team
  static const TeamIcon* CurrentTeamIcon();
  static bool IsPlayerInTeam() { return CurrentTeam() != nullptr; }
  static bool IsTeamsDataOutdated();

  static Routine Async_GetFullTeamData(RunsOn);
  // What others have changed meanwhile: members, roles, the name. Rewards that are being fetched stay as they
  // are.
  static Routine Async_CatchUpWithTeam(RunsOn);
  // Full, or gone: then there is no team afterwards.
  static Routine Async_JoinTeam(RunsOn, int64_t teamId);
  static Routine Async_CreateTeam(RunsOn, CreateTeamRequest team);
  static Routine Async_LeaveTeam(RunsOn);

  // At once here, and confirmed in the background.
  static void SendSetTeamProfile(const std::string& name, const std::string& description,
                                 const TeamIcon& icon);
  static void SendKickMember(int membershipId);
  static void SendPromoteMember(int membershipId);
  static void SendDemoteMember(int membershipId);

  // --- other teams
  static Routine Async_SearchTeams(RunsOn, std::string searchTerms);
  static Routine Async_SearchRandomTeams(RunsOn host) { return Async_SearchTeams(host, ""); }
  static inline bool AvailableTeamsQueried = false;  // an answer has come since the last search began
  static inline std::vector<TeamInfo> AvailableTeams;
  static Routine Async_GetTeamLeaderboard(RunsOn);
  static inline TeamsLeaderboardData Leaderboards;
  static Routine Async_GetTeamOverview(RunsOn, int teamId);
  static inline std::optional<TeamOverviewResponse> LastTeamOverview;

  // --- what the server has to say: a page shows it. False when there is no error, or nobody to show it.
  static inline std::function<void(const TeamError&)> TeamErrorAction;
  static bool Hook_CheckTeamError(const TeamError* error);

  // --- the board of missions: team_missions.cpp
  // Pays at once, and only once. The server hears of several in one request (Unsent), or with a box: then
  // whoever claims it takes them along.
  static void ClaimMissionRewards_Local(const std::string& rewardId);
  static std::vector<std::string> TakeClaimedMissionRewards() { return std::exchange(claimedRewards_, {}); }
  static void ClaimMissionRewards(const std::vector<std::string>& ids);
  static void MarkLootboxClaimed_Local(const std::string& lootboxId);
  static void Hook_AdvanceBoard(const NextBoard& nextBoard);
  static bool NewBoardRetrieved();                                   // since it was last asked
  static void Hook_GhostDataResponse(const TeamProgress* progress);  // of a race; null without a team
  static const TeamProgress* LastRaceProgress();
  static void OverrideMissionTargets();  // by what the server asks of a team of this size

  // --- the end of a round or season
  static Routine Async_QueryTeamAlerts(RunsOn);
  static const TeamAlertResponse* LastTeamAlert();  // null when nothing has happened
  static Alert CreateBoardProgressAlert(const TeamAlertResponse& alert);
  // What it brought stands in the last rewards; nothing does when the server has refused.
  static Routine Async_SendClaimSeasonEnd(RunsOn, int seasonNumber);

 private:
  static void Store(const TeamsTrack& answer);
  static void SendChange(const std::string& url, long code, std::string body = {});
  static void ChangeRole(int membershipId, const char* path, long code, void (TeamMember::*change)());

  static inline std::chrono::steady_clock::time_point lastFullQuery_;
  static inline std::optional<TeamsTrack> teams_;
  static inline std::vector<std::string> claimedRewards_;  // the server doesn't know of them
  static inline std::optional<TeamProgress> lastRaceProgress_;
  static inline std::optional<TeamAlertResponse> lastTeamAlert_;
  static inline bool newBoardRetrieved_ = false;
};

}  // namespace game
