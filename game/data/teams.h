/*
 * Plain records for team play: the season table, a team's progress through it, and the team with
 * its members and permissions. The table nests tiers, boards and missions, and progress points
 * into it by number: BoardProgress names a tier and a board, MissionProgress a mission.
 * MissionContributor holds a member's id in the same way. TeamsTrack gathers the current player's
 * side of this, while TeamsData is the table that those numbers are looked up in. Initialize has
 * to run on a loaded table before the bike tier limits of its missions mean anything.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/achievements.h"
#include "game/data/bike_upgrades.h"
#include "game/data/icons.h"

namespace game {

// The co-operative season of the "team_coop" table.
struct Mission {
  FIELDS(Mission, mission, challenge, icon, target, bike, bikeTier, level, manufacturer, reward)
  int mission = 0;
  std::string challenge;  // what is counted
  std::string icon;
  int target = 0;
  std::string bike, bikeTier, level, manufacturer;  // limits the races that count; empty: any
  std::string reward;                               // reward id

  // No tier limit: a mission with this value accepts a bike of any tier.
  static constexpr int BIKE_TIER_NONE = -1;
  // Derived from the text in bikeTier and therefore not listed in FIELDS. Until Initialize has run
  // it says "no limit", even for a mission that has one.
  int bikeTier_intValue = BIKE_TIER_NONE;
};

struct RewardLootbox {
  FIELDS(RewardLootbox, type, target, reward, visualization)
  std::string type;  // "CompleteMissions", "CompleteBoard"
  // Missions needed for "CompleteMissions"; a "CompleteBoard" box ignores it and needs as many as
  // the board has.
  int target = 0;
  std::string reward, visualization;
};

// The number is looked up within a tier, so a board is identified by tier and board together.
struct Board {
  FIELDS(Board, board, missions, rewardLootboxes)
  int board = 0;
  std::vector<Mission> missions;
  std::vector<RewardLootbox> rewardLootboxes;
};

struct Tier {
  FIELDS(Tier, tier, missionPointValue, name, boards)
  int tier = 0, missionPointValue = 0;
  std::string name;  // text key
  std::vector<Board> boards;
};

struct Rewards {
  FIELDS(Rewards, completeMission)
  PriceMap completeMission;
};

// Covers the places after the previous entry's maximum up to and including its own. With maxima 1,
// 3 and 10, place 2 belongs to the second entry.
struct SeasonEndTier {
  FIELDS(SeasonEndTier, maxLeaderBoardPosition, badgeId, lootBoxRewards, currencyRewards)
  int maxLeaderBoardPosition = 0;
  std::string badgeId;
  std::vector<RewardLootbox> lootBoxRewards;
  PriceMap currencyRewards;
};

struct SeasonEnd {
  FIELDS(SeasonEnd, minDaysInTeam, tiers)
  int minDaysInTeam = 0;
  // Must be sorted by rising maxLeaderBoardPosition: the search takes the first entry that fits,
  // and the last entry decides whether a place wins anything.
  std::vector<SeasonEndTier> tiers;
};

struct TeamsData {
  FIELDS(TeamsData, rewards, tiers, seasonEnd)
  Rewards rewards;
  std::vector<Tier> tiers;
  SeasonEnd seasonEnd;
  void Initialize();  // reads the bike tiers of all missions
  // Null if either the tier or the board within it is unknown.
  static const Board* FindBoard(int tier, int board);
};

// Where a team stands.
struct MissionContributor {
  FIELDS(MissionContributor, contributed, id)
  int contributed = 0, id = 0;
};

// Here current is what the whole team has done and contributed is the player's own part of it. A
// positive target takes precedence over the one in the table when deciding whether the mission is
// reached.
struct MissionProgress {
  FIELDS(MissionProgress, completedAt, contributed, current, target, mission, previous, contributionNormal,
         contributionPerk, top, perkId)
  int completedAt = 0, contributed = 0, current = 0, target = 0, mission = 0, previous = 0,
      contributionNormal = 0, contributionPerk = 0;
  std::vector<MissionContributor> top;  // best first
  std::string perkId;
};

struct BoardProgress {
  FIELDS(BoardProgress, team, season, round, tier, board, roundEnds, seasonEnds, roundsInSeason)
  int team = 0, season = 0, round = 0, tier = 0, board = 0;
  int64_t roundEnds = 0, seasonEnds = 0;
  int roundsInSeason = 0;
};

struct TeamProgress {
  FIELDS(TeamProgress, board, missions, season, round, score)
  std::optional<BoardProgress> board;
  std::vector<MissionProgress> missions;
  int season = 0, round = 0, score = 0;
  // Replaces held entries that have the same mission number; an update for a mission not held is
  // dropped.
  void UpdateMissions(const std::vector<MissionProgress>& updated);
  bool HasReached(const Mission& mission) const;  // claimed or waiting to be
};

struct TeamMember {
  FIELDS(TeamMember, id, publicId, name, role, lastSeenAt, isPlayer, active, trophies, league, icon,
         earnedBadges)
  int id = 0;
  std::string publicId, name;
  std::string role;  // "LEADER", "CO_LEADER", "MEMBER"
  int64_t lastSeenAt = 0;
  bool isPlayer = false, active = false;
  int trophies = 0;
  std::string league;
  PlayerIcon icon;
  std::vector<SeasonBadgeData> earnedBadges;
};

struct TeamContent {
  FIELDS(TeamContent, id, name, region, description, teamIcon, maxSize, trophies, members, teamSeasonBadges)
  int id = 0;
  std::string name, region, description;
  TeamIcon teamIcon;
  int maxSize = 0, trophies = 0;
  std::vector<TeamMember> members;
  std::vector<SeasonBadgeData> teamSeasonBadges;
};

struct MemberPermissions {
  FIELDS(MemberPermissions, canEdit, canKick, canPromote, canDemote)
  bool canEdit = false;
  // The roles of the members who may be acted on, not the role of the player who acts.
  std::vector<std::string> canKick, canPromote, canDemote;  // roles
};

struct TeamError {
  FIELDS(TeamError, title, message, rebootRequired)
  std::string title, message;  // text keys
  bool rebootRequired = false;
};

struct TeamsTrack {
  FIELDS(TeamsTrack, error, claimed, progress, team, permissions, seasonBadges, achievementState)
  std::optional<TeamError> error;
  // Reward ids of missions and of boxes in one list, so a mission and a box with the same id would
  // count as claimed together.
  std::vector<std::string> claimed;
  std::optional<TeamProgress> progress;
  std::optional<TeamContent> team;  // none without a team
  std::optional<MemberPermissions> permissions;
  std::vector<SeasonBadgeData> seasonBadges;
  std::optional<AchievementTrack> achievementState;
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
};

}  // namespace game
