#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/rewards/reward_track.h"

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
    bool IsClaimable() const { return score >= nextLevelScore; }
  };
  FIELDS(AchievementTrack, claimed, progress, score)
  std::vector<int> claimed;  // scores of claimed rewards
  std::vector<AchievementData> progress;
  int score = 0;  // all achievement points

  // In the current player's state.
  static const AchievementData* GetAchievementProgressById(std::string_view id);
  static void LocalClaimReward(int score);
};

struct AchievementItemData {
  struct Reward {
    FIELDS(Reward, achievementPoints)
    int achievementPoints = 0;
  };
  struct Level {
    FIELDS(Level, target, reward, title, description, localizationVariables)
    int target = 0;
    std::optional<Reward> reward;
    std::string title, description;  // text keys
    std::vector<std::string> localizationVariables;
  };
  FIELDS(AchievementItemData, id, category, levels, challenge, onlyLevelProgress)
  std::string id, category;
  std::vector<Level> levels;
  std::string challenge;           // what is counted
  bool onlyLevelProgress = false;  // tell the player when a level is reached, not at every step

  bool Claimed() const;  // every level
  bool IsCollectable() const;
  std::string GetLocalizedName(int level) const;
  std::string GetLocalizedDescription(int level) const;
  static const AchievementItemData* FindItemById(std::string_view id);
};

// Judges the track that achievement points unlock. An index is a place on it.
class AchievementRewardItemRule : public ICustomRewardTrackRule {
 public:
  bool CanCollect(int index) const override;
  bool AlreadyClaimed(int index) const override;
};

struct AchievementsDataResponse {
  FIELDS(AchievementsDataResponse, achievements, rewardTrackId)
  std::vector<AchievementItemData> achievements;
  std::string rewardTrackId;
};

struct AchievementsResponse {
  FIELDS(AchievementsResponse, achievementState)
  std::optional<AchievementTrack> achievementState;
};

}  // namespace game

extern template const engine::Type& engine::TypeOf<game::AchievementTrack>();
