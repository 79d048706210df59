/*
 * Describes a season, its reward track and a player's progress in it. The season data holds what
 * can be earned, while the season track holds missions, points and two claim states, one for the
 * free rewards and one for the paid ones. A reward is identified in those states by its score
 * alone, which is why each track needs a state of its own.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/alert.h"
#include "game/data/reward_track.h"
#include "game/data/story.h"

namespace game {

struct SeasonRewardTrackData {
  FIELDS(SeasonRewardTrackData, id, rewardTrack)
  std::string id;
  std::vector<RewardTrackItemBase> rewardTrack;  // two of a score: the free reward, then the premium one
};

struct SeasonData {
  FIELDS(SeasonData, id, mainImageURL, number, seasonName, startsAt, endsAt, seasonRewardTrack)
  std::string id, mainImageURL;
  int number = 0;
  std::string seasonName;  // text key
  int64_t startsAt = 0, endsAt = 0;
  SeasonRewardTrackData seasonRewardTrack;
};

struct SeasonRewardTrackState {
  FIELDS(SeasonRewardTrackState, claimed, unclaimed)
  std::vector<int> claimed, unclaimed;  // scores
  // Looks only at the claimed list, so a score in neither list counts as not claimed.
  bool IsClaimed(int itemScore) const;
  // Can be repeated for the same score: it is added once and every copy leaves the unclaimed list.
  void LocalClaimReward(int itemScore);
};

struct MissionRewards {
  FIELDS(MissionRewards, lootbox, currencies, rewardPoints)
  std::optional<LootboxData> lootbox;
  engine::OrderedMap<std::string, int> currencies;
  int rewardPoints = 0;
  bool HasLootbox() const { return lootbox.has_value(); }
};

// A personal mission of the season.
struct MissionData {
  FIELDS(MissionData, id, type, name, description, icon, repeatable, score, target, rewards, claimed)
  std::string id, type;
  std::string name, description;  // text keys
  std::string icon;
  bool repeatable = false;
  int score = 0, target = 0;
  MissionRewards rewards;
  bool claimed = false;

  // Reaching the target is enough: 5 of 5 is complete, and so is 0 of 0. Whether the reward was
  // claimed plays no part.
  bool IsCompleted() const { return score >= target; }
  bool ClaimNeedsServerResponse() const { return rewards.HasLootbox(); }
  void OnCollected_Local();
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

  // True while a finished mission still waits to be collected.
  bool HasCompletedMissions() const;
  bool AllMissionsCompleted() const;
};

struct SeasonResponse {
  FIELDS(SeasonResponse, seasonDataUrl, seasonState)
  std::string seasonDataUrl;  // empty: no season
  SeasonTrack seasonState;
};

}  // namespace game
