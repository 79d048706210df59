/*
 * Plain records for achievements: the catalogue with its levels and rewards, the player's progress
 * through it, and the two replies that carry them. Progress entries and catalogue items both have
 * an id, and each record names its members in FIELDS.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

// A player's achievements.
struct AchievementTrack {
  struct AchievementData {
    FIELDS(AchievementData, id, level, nextLevelScore, score, complete, maxScore)
    std::string id;
    int level = 0;  // the next level to claim
    int nextLevelScore = 0, score = 0;
    bool complete = false;
    int maxScore = 0;
    // Reaching the goal exactly is enough: 10 of 10 can be claimed, 9 of 10 cannot. The flag
    // complete plays no part in the answer.
    bool IsClaimable() const { return score >= nextLevelScore; }
  };
  FIELDS(AchievementTrack, claimed, progress, score)
  std::vector<int> claimed;  // scores of claimed rewards
  std::vector<AchievementData> progress;
  int score = 0;  // all achievement points
};

struct AchievementItemData {
  struct Reward {
    FIELDS(Reward, achievementPoints)
    int achievementPoints = 0;
  };
  struct Level {
    FIELDS(Level, target, reward, title, description, localizationVariables)
    int target = 0;
    // Empty for a level without a reward, so test it before reading the points.
    std::optional<Reward> reward;
    std::string title, description;  // text keys
    std::vector<std::string> localizationVariables;
  };
  FIELDS(AchievementItemData, id, category, levels, challenge, onlyLevelProgress)
  std::string id, category;
  std::vector<Level> levels;
  std::string challenge;  // what is counted
  bool onlyLevelProgress = false;
};

struct AchievementsDataResponse {
  FIELDS(AchievementsDataResponse, achievements, rewardTrackId)
  std::vector<AchievementItemData> achievements;
  std::string rewardTrackId;
};

struct AchievementsResponse {
  // Empty when the reply brings no state, which differs from a track with no progress.
  FIELDS(AchievementsResponse, achievementState)
  std::optional<AchievementTrack> achievementState;
};

}  // namespace game
