#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/goals/achievements.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/goals/season.h"
#include "game/data/player/fuel.h"
#include "game/data/player/player_event_data.h"
#include "game/data/player/player_progress.h"
#include "game/data/races/race_rewards.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/teams/teams.h"

namespace game {

// A recording to race against, and the look of who rode it.
struct OpponentData {
  FIELDS(OpponentData, ghostId, url, checksum, bikeId, skinId, playerName, characterCustomization,
         victoryAnimation, publicId)
  std::string ghostId;
  std::string url;       // of the recording
  std::string checksum;  // SHA-256 of the recording
  std::string bikeId, skinId, playerName;
  CharacterCustomizationData characterCustomization;
  std::string victoryAnimation;
  std::string publicId;
  std::vector<uint8_t> replayData;  // the recording, once downloaded

  std::string Name() const;  // of the character that the race is against, or of who rode the recording
};

// The answer to the request for opponents.
struct GhostDataResponseDev {
  FIELDS(GhostDataResponseDev, opponents, fuel, raceRewards, eventState)
  std::vector<OpponentData> opponents;
  Fuel fuel;
  std::optional<RaceRewardsPvp> raceRewards;
  std::optional<PlayerEventData> eventState;
};

// The answer to a race result.
struct SendGhostDataResponse {
  FIELDS(SendGhostDataResponse, story, reputationTrack, teamsChallengesProgress, eventStates,
         customEventsStates, challengeProgress, seasonState, newAlerts, achievementState)
  std::optional<StoryProgress> story;
  std::optional<ReputationTrack> reputationTrack;
  std::optional<TeamProgress> teamsChallengesProgress;
  std::vector<PlayerEventData> eventStates, customEventsStates;
  std::optional<ChallengeProgress> challengeProgress;
  std::optional<SeasonTrack> seasonState;
  std::vector<Alert> newAlerts;
  std::optional<AchievementTrack> achievementState;
};

}  // namespace game

extern template const engine::Type& engine::TypeOf<game::GhostDataResponseDev>();
extern template const engine::Type& engine::TypeOf<game::OpponentData>();
