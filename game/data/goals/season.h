#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/goals/story.h"
#include "game/data/player/alert.h"
#include "game/data/rewards/reward_track.h"

namespace game {

struct SeasonRewardTrackItemData : CustomRewardTrackItemData {
  FIELDS_OF(SeasonRewardTrackItemData, CustomRewardTrackItemData)
  int Index() const override;  // on the current season's track
  void SetRule(std::shared_ptr<const ICustomRewardTrackRule> rule) { Rule = std::move(rule); }
};

// Judges a step of the current season's track as a whole: its free and its premium reward.
class SeasonRewardItemRule : public ICustomRewardTrackRule {
 public:
  bool CanCollect(int index) const override;
  bool AlreadyClaimed(int index) const override;
};

struct SeasonRewardTrackData {
  FIELDS(SeasonRewardTrackData, id, rewardTrack)
  std::string id;
  // Two of a score, the free reward and the premium one; once prepared, the second is the first's sub-item.
  std::vector<SeasonRewardTrackItemData> rewardTrack;

  void PrepareData();
  int TotalPoints() const { return rewardTrack.empty() ? 0 : rewardTrack.back().score; }
  const SeasonRewardTrackItemData* GetPreviousReward(const RewardTrackItemBase& item) const;
  const RewardTrackItemBase* GetLowestUnclaimedReward() const;  // that the current player can collect now
};

struct SeasonData {
  FIELDS(SeasonData, id, mainImageURL, number, seasonName, startsAt, endsAt, seasonRewardTrack)
  std::string id, mainImageURL;
  int number = 0;
  std::string seasonName;  // text key
  int64_t startsAt = 0, endsAt = 0;
  SeasonRewardTrackData seasonRewardTrack;

  std::string LocalizedName() const;
  std::string ToString() const;
};

// The free or the premium half of the track. Nothing is sold: both are open to everybody.
struct SeasonRewardTrackState : ICustomRewardTrackState {
  FIELDS(SeasonRewardTrackState, requireSeasonPass, claimed, unclaimed)
  bool requireSeasonPass = false;       // tells the premium half from the free one
  std::vector<int> claimed, unclaimed;  // scores

  bool IsClaimed(int itemScore) const override;
  bool CanCollect(int index) const override;  // by its place on the current season's track
  void LocalClaimReward(int itemScore) override;
  std::string ToString() const;
};

struct MissionRewards {
  FIELDS(MissionRewards, lootbox, currencies, rewardPoints)
  std::optional<LootboxData> lootbox;
  engine::OrderedMap<std::string, int> currencies;
  int rewardPoints = 0;
  bool HasLootbox() const { return lootbox.has_value(); }
  std::string ToString() const;
};

// A personal mission of the season.
struct MissionData {
  FIELDS(MissionData, id, type, name, description, icon, repeatable, requireSeasonPass, score, target,
         rewards, claimed)
  std::string id, type;
  std::string name, description;  // text keys
  std::string icon;
  bool repeatable = false, requireSeasonPass = false;
  int score = 0, target = 0;
  MissionRewards rewards;
  bool claimed = false;

  bool IsCompleted() const { return score >= target; }
  bool ClaimNeedsServerResponse() const { return rewards.HasLootbox(); }
  bool CanCollectPoints() const { return true; }  // nothing calls it
  std::string LocalizedName() const;
  std::string LocalizedDescription() const;

  // What the game credits itself when a mission without a box is collected.
  void GiveCurrencies_Local() const;
  void GiveRewardPoints_Local() const;
  void OnCollected_Local();
  std::string ToString() const;
};

// A player's state in the season.
struct SeasonTrack {
  FIELDS(SeasonTrack, missions, missionsDeadline, missionGenerationTime, rewardPoints, freeTrackState,
         paidTrackState, newAlerts)
  std::vector<MissionData> missions;
  int64_t missionsDeadline = 0, missionGenerationTime = 0;
  int rewardPoints = 0;
  SeasonRewardTrackState freeTrackState, paidTrackState;
  std::vector<Alert> newAlerts;

  bool HasCompletedMissions() const;
  bool AllMissionsCompleted() const;
  bool MissionsExpired() const;
  bool NewMissionsAvailable() const;

  // Against the current season's track; without a season, false and 0.
  bool AllPointsCollected() const;
  bool CanCollectRewards() const;
  int PrevScoreTarget() const;
  int NextScoreTarget() const;
  std::string ToString() const;
};

struct SeasonResponse {
  FIELDS(SeasonResponse, seasonDataUrl, seasonState)
  std::string seasonDataUrl;  // empty: no season
  SeasonTrack seasonState;
};

}  // namespace game

extern template const engine::Type& engine::TypeOf<game::SeasonTrack>();
