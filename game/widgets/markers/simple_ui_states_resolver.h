#pragma once

#include <set>
#include <string>

namespace game {

struct TechTreeData;

// Whether something new or claimable waits for the player, by his record and the tables.
struct SimpleUIStatesResolver {
  static bool CheckReady(bool checkAssets, bool checkTeams);

  static bool CanUnlockBikeForTechTree(const TechTreeData* techTree);
  static bool CanUnlockBikeForTechTree(const std::string& techTreeId);
  static bool CanUnlockNewBikes();
  // A tree that the player has seen doesn't call him again until the game is started anew.
  static void OnVisitTechTree(const std::string& techTreeId);
  static bool IsMentorLevelUpAvailable();

  static bool HasUnclaimedReputationTrackItems();
  static bool HasUnclaimedAchievementRewards();
  static bool CanCollectMissionBoards();
  static bool HasUnclaimedTeamBadges();

  static bool NewChallengeAvailable();
  static bool HasUnclaimedDailyChallengeRewards();
  static bool HasFTUEChallengeIntro();

  static bool HasNewStoryContent();
  static bool HasNewStorylineContent();
  static bool IsPveEpisodeCompleted();
  static bool IsStorylineActCompleted();
  static bool IsPveStoryComplete();
  static bool IsAvailableStorylineCompleted();

 private:
  static inline std::set<std::string> visitedTechTrees_;
};

}  // namespace game
