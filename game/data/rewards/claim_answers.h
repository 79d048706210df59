/*
 * Defines plain records without logic, one for each kind of answer. Goods travel as a
 * LootboxReward, and states that may have moved are optional, so an absent state can be told from
 * one at its default values. Each record lists its members in FIELDS; a member left out of that
 * list would be missed by code that walks the fields.
 */
#pragma once

#include <optional>
#include <string>

#include "game/data/goals/achievements.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/season.h"
#include "game/data/goals/story.h"
#include "game/data/player/player_event_data.h"
#include "game/data/player/player_progress.h"
#include "game/data/rewards/lootbox.h"
#include "game/data/rewards/reward_track.h"
#include "game/data/teams/teams.h"

// What the server answers when it has booked something: the goods, and the states that have moved with them.
// Game and server both use these records.
namespace game {

// Holds no goods, only the two tracks that an upgrade can move.
struct BikeUpgradeResponse {
  FIELDS(BikeUpgradeResponse, achievementState, seasonState)
  std::optional<AchievementTrack> achievementState;
  std::optional<SeasonTrack> seasonState;
};

// The box of a story mission.
struct MapLootboxRewardData {
  FIELDS(MapLootboxRewardData, rewards, story, seasonState, achievementState)
  LootboxReward rewards;
  std::optional<StoryProgress> story;
  std::optional<SeasonTrack> seasonState;
  std::optional<AchievementTrack> achievementState;
};

// The list isn't optional, so an empty one can't be told from one that was not sent.
struct StorylinesData {
  FIELDS(StorylinesData, storylines, achievementState)
  std::vector<StorylineData> storylines;
  std::optional<AchievementTrack> achievementState;
};

struct ReputationTrackRewardData {
  FIELDS(ReputationTrackRewardData, reputationTrack, lootbox, rewards, seasonState)
  std::optional<ReputationTrack> reputationTrack;
  // Needed beside the rewards, because that member exists whether or not there was a box.
  bool lootbox = false;
  LootboxReward rewards;
  std::optional<SeasonTrack> seasonState;
};

struct LoyaltyTrackClaimResponse {
  FIELDS(LoyaltyTrackClaimResponse, rewards, loyaltyState, seasonState)
  LootboxReward rewards;
  // A whole state, so it can bring a new trackIndex, which LocalClaimReward() leaves as it was.
  std::optional<LoyaltyTrackState> loyaltyState;
  std::optional<SeasonTrack> seasonState;
};

struct EventRewardTrackRewardData {
  FIELDS(EventRewardTrackRewardData, rewards, state, seasonState, achievementState)
  LootboxReward rewards;
  std::optional<PlayerEventData> state;
  std::optional<SeasonTrack> seasonState;
  std::optional<AchievementTrack> achievementState;
};

struct EventPhaseClaimResponse {
  FIELDS(EventPhaseClaimResponse, state, lootboxReward, seasonState, eventId, lootboxVisual)
  std::optional<PlayerEventData> state;
  // Optional here, unlike the rewards of the event's track, so a phase can be answered without
  // goods.
  std::optional<LootboxReward> lootboxReward;
  std::optional<SeasonTrack> seasonState;
  std::string eventId, lootboxVisual;
};

// The answers about events that players host. None of them without an event: it is over, or wasn't made.
struct CustomEventResponse {
  FIELDS(CustomEventResponse, customEvent, customEventState)
  std::optional<CustomEventData> customEvent;
  std::optional<PlayerEventData> customEventState;
};

struct CustomEventJoinByCodeResponse {
  FIELDS(CustomEventJoinByCodeResponse, customEvent, customEventState, hasEnded)
  std::optional<CustomEventData> customEvent;
  std::optional<PlayerEventData> customEventState;
  // Without an event in the answer, this can tell one that is over from one that doesn't exist.
  bool hasEnded = false;
};

// Both parts are optional and there is no season state, unlike in EventPhaseClaimResponse.
struct CustomEventClaimResponse {
  FIELDS(CustomEventClaimResponse, state, lootboxReward)
  std::optional<PlayerEventData> state;
  std::optional<LootboxReward> lootboxReward;
};

struct SeasonClaimResponse {
  FIELDS(SeasonClaimResponse, rewards, seasonState)
  LootboxReward rewards;
  std::optional<SeasonTrack> seasonState;
};

struct AchievementClaimResponse {
  FIELDS(AchievementClaimResponse, rewards, achievementState)
  LootboxReward rewards;
  std::optional<AchievementTrack> achievementState;
};

// One more attempt at the daily challenge.
struct ChallengePurchaseResponse {
  FIELDS(ChallengePurchaseResponse, progress, currencies)
  ChallengeProgress progress;
  // These are balances, not differences: 500 means that the player now has 500, so adding it to
  // the old balance would count twice.
  engine::OrderedMap<std::string, int> currencies;  // all of the player's balances
};

struct ChallengeRewardData {
  FIELDS(ChallengeRewardData, lootboxVisual, reward, progress, seasonState)
  std::string lootboxVisual;
  LootboxReward reward;
  // Optional here, while a purchased attempt always carries its progress.
  std::optional<ChallengeProgress> progress;
  std::optional<SeasonTrack> seasonState;
};

struct BoardLootboxClaimResponse {
  // The lootbox is a plain member and exists even beside an error, so look at the error first.
  FIELDS(BoardLootboxClaimResponse, error, lootbox, nextBoard, seasonState)
  std::optional<TeamError> error;
  LootboxReward lootbox;
  std::optional<NextBoard> nextBoard;  // the team has moved on
  std::optional<SeasonTrack> seasonState;
};

}  // namespace game
