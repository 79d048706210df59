#pragma once

#include <functional>
#include <optional>
#include <string>

#include "game/backend/requests/service_base.h"
#include "game/data/goals/achievements.h"
#include "game/services/track_claim.h"

namespace game {

// Hears of every new state before it replaces the old one, to announce what has moved.
class IAchievementTracking {
 public:
  virtual ~IAchievementTracking() = default;
  virtual void UpdateAchievementTracking(const AchievementTrack& state) = 0;
};

// Long-running goals that the server counts, and the track of rewards that their points unlock.
class AchievementsService : public Service<AchievementsService> {
 public:
  explicit AchievementsService(NetworkClient& client) : Service(client) {}
  ~AchievementsService() override;

  static inline bool AchievementsReady = false;  // the last fetch has ended
  static bool Initialized() { return Instance() != nullptr; }

  static IAchievementTracking* Tracker() { return Instance() ? Instance()->tracker_ : nullptr; }
  static void SetTracker(IAchievementTracking* tracker);  // it takes itself out again before it ends
  static game::AchievementTrack* AchievementTrack();      // null before the first answer
  static void SetAchievementTrack(const game::AchievementTrack& state);
  // A state that an answer has brought along, unless it is older than a claim: the tracker takes it, or else
  // it is just kept.
  static void Track(const game::AchievementTrack& state);

  static Routine Async_GetAchievements(RunsOn);
  static Routine Async_ClaimAchievement(RunsOn, std::string id, int level,
                                        std::function<void()> cb_OnCollected);
  // Money is the player's at once and confirmed in the background. For a box or clothing, `cb_OnClaimed` runs
  // when the server has answered. The track holds no other rewards.
  static Routine Async_ClaimReward(RunsOn, const RewardTrackItemBase& item, int score,
                                   std::function<void()> cb_OnClaimed);

 private:
  static inline ClaimOrder claims_;
  IAchievementTracking* tracker_ = nullptr;
  std::optional<game::AchievementTrack> achievementTrack_;
};

}  // namespace game
