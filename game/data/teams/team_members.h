#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/player/icons.h"

// Who is in a team and what they may do; teams as lists show them, and the requests about them.
namespace game {

struct Tier;

struct TeamMember {
  static constexpr std::string_view TEAM_ROLE_LEADER = "LEADER", TEAM_ROLE_CO_LEADER = "CO_LEADER",
                                    TEAM_ROLE_MEMBER = "MEMBER";

  FIELDS(TeamMember, id, publicId, name, role, lastSeenAt, isPlayer, active, trophies, league, icon,
         earnedBadges)
  int id = 0;  // of the membership
  std::string publicId, name;
  std::string role;
  int64_t lastSeenAt = 0;
  bool isPlayer = false, active = false;
  int trophies = 0;
  std::string league;
  PlayerIcon icon;
  std::vector<SeasonBadgeData> earnedBadges;

  int TrophyCount() const { return trophies; }  // nothing calls it
  int MinutesSinceLastAction() const;
  bool IsOnline() const { return MinutesSinceLastAction() < 60; }

  // One role up or down in the current team; the player's permissions follow his own role. A co-leader who
  // moves up changes places with the leader.
  void Promote();
  void Demote();

  // Leader, co-leaders, members; the most trophies first.
  struct MemberComparer {
    static int Compare(const TeamMember& a, const TeamMember& b);
    bool operator()(const TeamMember& a, const TeamMember& b) const { return Compare(a, b) < 0; }
  };
};

struct TeamContent {
  FIELDS(TeamContent, id, name, region, description, teamIcon, maxSize, trophies, members, teamSeasonBadges)
  int id = 0;
  std::string name, region, description;
  TeamIcon teamIcon;
  int maxSize = 0, trophies = 0;
  std::vector<TeamMember> members;
  std::vector<SeasonBadgeData> teamSeasonBadges;

  TeamMember* FindMember(int memberId);
  const TeamMember* FindMember(int memberId) const;
  const TeamMember* FindMemberWithPublicId(std::string_view publicId) const;
  const TeamMember* FindPlayer() const;
  bool IsPlayer(int memberId) const;
  std::vector<const TeamMember*> ActiveMembers() const;
  int OnlineMemberCount() const;                // only tests call it
  int MaxSeatCount() const { return maxSize; }  // nothing calls it
  int TrophyCount() const { return trophies; }  // nothing calls it
};

// What the player may do in his team.
struct MemberPermissions {
  FIELDS(MemberPermissions, canEdit, canKick, canPromote, canDemote)
  bool canEdit = false;
  std::vector<std::string> canKick, canPromote, canDemote;  // roles

  bool CanKick(const TeamMember* member) const;
  bool CanPromote(const TeamMember* member) const;
  bool CanDemote(const TeamMember* member) const;
  bool CanManageMember(const TeamMember* member) const;

  void CreateRules_Member() { *this = ForRole(TeamMember::TEAM_ROLE_MEMBER); }       // nothing calls it
  void CreateRules_Coleader() { *this = ForRole(TeamMember::TEAM_ROLE_CO_LEADER); }  // nothing calls it
  void CreateRules_Leader() { *this = ForRole(TeamMember::TEAM_ROLE_LEADER); }       // nothing calls it
  static MemberPermissions ForRole(std::string_view role);
};

struct TeamInfo {
  FIELDS(TeamInfo, maxSize, teamId, teamName, teamDescription, teamSize, teamScore, teamTrophies, tier,
         teamRegion, teamIcon, seasonBadges)
  int maxSize = 0, teamId = 0;
  std::string teamName, teamDescription;
  int teamSize = 0, teamScore = 0, teamTrophies = 0, tier = 0;
  std::string teamRegion;
  TeamIcon teamIcon;
  std::vector<SeasonBadgeData> seasonBadges;

  const game::Tier* Tier() const;
};

struct AvailableTeams {
  FIELDS(AvailableTeams, teams)
  std::vector<TeamInfo> teams;
};

struct RegionalLeaderboardData {
  FIELDS(RegionalLeaderboardData, region, teams)
  std::string region;
  std::vector<TeamInfo> teams;
};

struct TeamsLeaderboardData {
  FIELDS(TeamsLeaderboardData, season, teams, regional)
  int season = 0;
  std::vector<TeamInfo> teams;
  std::optional<RegionalLeaderboardData> regional;
};

struct JoinTeamRequest {
  FIELDS(JoinTeamRequest, teamId)
  int64_t teamId = 0;
};

// Also to edit one.
struct CreateTeamRequest {
  FIELDS(CreateTeamRequest, teamName, description, teamIcon)
  std::string teamName, description;
  TeamIcon teamIcon;
};

struct SearchTeamRequest {
  FIELDS(SearchTeamRequest, searchTerms)
  std::string searchTerms;
};

}  // namespace game
