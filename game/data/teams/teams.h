#pragma once

#include <string>
#include <tuple>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/data_constants.h"
#include "game/data/goals/achievements.h"
#include "game/data/player/icons.h"
#include "game/data/teams/team_members.h"

// The co-operative season of the "team_coop" table, and where a team stands in it. What missions, boxes and
// boards say of progress is that of the current player's team; without one, nothing has been reached.
namespace game {

struct BikeData;
struct MissionContributor;
struct MissionProgress;

struct Mission {
  FIELDS(Mission, mission, challenge, icon, target, bike, bikeTier, level, manufacturer, reward)
  int mission = 0;
  std::string challenge;  // what is counted
  std::string icon;
  int target = 0;
  std::string bike, bikeTier, level, manufacturer;  // limits the races that count; empty: any
  std::string reward;                               // reward id

  static constexpr int BIKE_TIER_NONE = -1;
  int bikeTier_intValue = BIKE_TIER_NONE;

  int BikeTier() const { return bikeTier_intValue; }
  void SetBikeTier(int tier) { bikeTier_intValue = tier; }
  void OverrideMissionTarget(int value) { target = value; }

  bool AsksForBike() const;
  bool Allows(const BikeData* ridden, std::string_view levelId) const;  // a race on it counts

  const game::MissionProgress* MissionProgress() const;
  int TotalEffort() const;
  int PlayerEffort() const;
  int CurrentPointValue() const;
  bool Claimed() const;
  bool Claimable() const;

  const MissionContributor* TopContributor() const;
  int BestEffortFromIndividualPlayer() const;
  int BestEffortMemberId() const;  // -1: nobody
  const TeamMember* BestEffortMember() const;
  const PlayerIcon* BestEffortIcon() const;
  std::string BestEffortMemberName() const;

  std::string Icon() const;  // sprite
  std::optional<engine::Color> ManufacturerColor() const;
  std::string TargetString() const;
  std::string LocalizedDescription() const;
};

struct RewardLootbox {
  FIELDS(RewardLootbox, type, target, reward, visualization)
  std::string type;  // "CompleteMissions", "CompleteBoard"
  int target = 0;
  std::string reward, visualization;

  enum class Type { Undefined, CompleteMissions, CompleteBoard };
  Type LootboxType() const;
  bool Claimed() const;
  bool Claimable() const;  // by the missions of the team's current board
};

struct Board {
  FIELDS(Board, board, missions, rewardLootboxes)
  int board = 0;
  std::vector<Mission> missions;
  std::vector<RewardLootbox> rewardLootboxes;

  const Mission* FindMission(int missionId) const;
  const std::vector<RewardLootbox>& RewardLootboxes() const { return rewardLootboxes; }  // nothing calls it
  int MissionsCompleted() const;
  const RewardLootbox* NextRewardLootbox() const;
  std::vector<const RewardLootbox*> GetUnclaimedRewards() const;

  std::string LocalizedName() const;
  std::string PlayerEffort() const;  // "12.34%"
  std::string TeamEffort() const;    // that of all the others
  std::string BestEffortMemberName() const;
  static std::string FormatPercentage(float fraction);
};

struct Tier {
  FIELDS(Tier, tier, missionPointValue, name, boards)
  int tier = 0, missionPointValue = 0;
  std::string name;  // text key
  std::vector<Board> boards;

  std::string LocalizedName() const;
  std::string ToString() const;
};

struct Rewards {
  FIELDS(Rewards, completeMission)
  PriceMap completeMission;
};

struct SeasonEndTier {
  FIELDS(SeasonEndTier, maxLeaderBoardPosition, badgeId, lootBoxRewards, currencyRewards)
  int maxLeaderBoardPosition = 0;
  std::string badgeId;
  std::vector<RewardLootbox> lootBoxRewards;
  PriceMap currencyRewards;

  const std::vector<RewardLootbox>& LootboxRewards() const { return lootBoxRewards; }
  bool HasLootboxRewards() const { return !lootBoxRewards.empty(); }
  int HardCurrencyRewardCount() const { return currencyRewards.Get(KEY_CURRENCY_HARD); }
};

struct SeasonEnd {
  FIELDS(SeasonEnd, minDaysInTeam, tiers)
  int minDaysInTeam = 0;
  std::vector<SeasonEndTier> tiers;  // the best places first

  const SeasonEndTier* GetTierDataByPosition(int position) const;
  bool CheckIfInTopWinningPosition(int position) const;
  // Of the current player.
  static const SeasonBadgeData* GetBadge(int seasonIndex);
  static bool HasBadge(int seasonIndex) { return GetBadge(seasonIndex) != nullptr; }
  static bool CheckIfAlreadyClaimed(int seasonIndex);
};

struct TeamsData {
  FIELDS(TeamsData, rewards, tiers, seasonEnd)
  Rewards rewards;
  std::vector<Tier> tiers;
  SeasonEnd seasonEnd;
  void Initialize();  // reads the bike tiers of all missions
  std::string ToString() const;
  static const Tier* FindTier(int tier);
  static const Board* FindBoard(int tier, int board);
};

struct MissionContributor {
  FIELDS(MissionContributor, contributed, id)
  int contributed = 0, id = 0;
};

struct MissionProgress {
  FIELDS(MissionProgress, completedAt, contributed, current, target, mission, previous, contributionNormal,
         contributionPerk, top, perkId)
  int completedAt = 0, contributed = 0, current = 0, target = 0, mission = 0, previous = 0,
      contributionNormal = 0, contributionPerk = 0;
  std::vector<MissionContributor> top;  // best first
  std::string perkId;

  // Open missions first, the least advanced at the top.
  struct MissionProgressComparer {
    static int Compare(const MissionProgress& a, const MissionProgress& b);
    bool operator()(const MissionProgress& a, const MissionProgress& b) const { return Compare(a, b) < 0; }
  };
};

struct BoardProgress {
  FIELDS(BoardProgress, team, season, round, tier, board, roundEnds, seasonEnds, roundsInSeason)
  int team = 0, season = 0, round = 0, tier = 0, board = 0;
  int64_t roundEnds = 0, seasonEnds = 0;
  int roundsInSeason = 0;
  auto Place() const { return std::tuple(season, round, tier, board); }  // in the team's career
};

struct TeamProgress {
  FIELDS(TeamProgress, board, missions, season, round, score)
  std::optional<BoardProgress> board;
  std::vector<MissionProgress> missions;
  int season = 0, round = 0, score = 0;
  void UpdateMissions(const std::vector<MissionProgress>& updated);
  bool HasReached(const Mission& mission) const;  // claimed or waiting to be
};

struct TeamError {
  FIELDS(TeamError, title, message, rebootRequired)
  std::string title, message;  // text keys
  bool rebootRequired = false;

  std::string LocalizedTitle() const;
  std::string LocalizedMessage() const;
};

struct TeamsTrack {
  FIELDS(TeamsTrack, error, claimed, progress, team, permissions, seasonBadges, achievementState)
  std::optional<TeamError> error;
  std::vector<std::string> claimed;
  std::optional<TeamProgress> progress;
  std::optional<TeamContent> team;  // none without a team
  std::optional<MemberPermissions> permissions;
  std::vector<SeasonBadgeData> seasonBadges;
  std::optional<AchievementTrack> achievementState;

  const Tier* CurrentTier() const;
  const Board* CurrentBoard() const;
};

struct NextBoard {
  FIELDS(NextBoard, claimed, progress)
  std::vector<std::string> claimed;
  TeamProgress progress;
};

// Somebody else's team.
struct TeamOverviewResponse {
  FIELDS(TeamOverviewResponse, progress, team)
  std::optional<TeamProgress> progress;
  std::optional<TeamContent> team;

  const game::Tier* Tier() const;
};

struct TeamAlertBoardProgress {
  FIELDS(TeamAlertBoardProgress, season, round, tier, teamId)
  int season = 0, round = 0, tier = 0, teamId = 0;
};

// A round or a season has ended.
struct TeamAlertResponse {
  FIELDS(TeamAlertResponse, ordinal, seasonEnd, needsRedirect, endedBoardProgress, leaderboardPosition)
  int64_t ordinal = 0;  // 0: nothing has
  bool seasonEnd = false;
  bool needsRedirect = false;  // prizes wait on the team's page
  std::optional<TeamAlertBoardProgress> endedBoardProgress;
  int leaderboardPosition = -1;

  const Tier* EndedBoardTier() const;
  bool AwardsSeasonEnd() const;  // to the current player's team, for its place
  bool SeasonEndWaits() const;   // he hasn't claimed it yet
};

}  // namespace game

extern template const engine::Type& engine::TypeOf<game::TeamProgress>();
