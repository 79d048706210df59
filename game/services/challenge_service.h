#pragma once

#include <functional>
#include <map>
#include <string>

#include "game/backend/requests/service_base.h"
#include "game/data/goals/challenge_data.h"

namespace game {

// The challenge of the day: fetches it, enters a tier, and gets another attempt for money or a video. Its
// records outlive scenes. They are replaced by a daily fetch, so keep an id, and no pointer.
class ChallengeService : public Service<ChallengeService> {
 public:
  using Callback = std::function<void()>;
  explicit ChallengeService(NetworkClient& client) : Service(client) {}

  static bool DataReady();
  static bool HasDailyChallenge();
  static const ChallengeData* DailyChallengeData();  // null until the daily fetch has succeeded
  static const ChallengeData* GetChallengeData(std::string_view challengeId);
  static const ChallengeProgress* GetChallengeProgressData(std::string_view challengeId);
  static bool DailyChallengeOngoing();
  static bool DailyChallengesUnlocked();
  static bool HasEnteredChallenge();
  static const ChallengeMission* GetCurrentDailyChallengeMission();  // nothing calls it

  // Each race takes one when it begins; the server gives it back for a win.
  static void UseAttempt(std::string_view challengeId);
  static void UpdateChallengeProgress(std::string_view challengeId, const ChallengeProgress& progress);
  static void Take(ChallengeData challenge, bool overwriteOld);  // as the challenge of the day
  // A race was called off, and only the server knows whether it took the attempt: there is no challenge of
  // the day until somebody fetches it.
  static void ForgetDailyChallenge() { dailyChallengeDataReady_ = false; }
  // The player has got a bike since the last daily fetch, and may find other ones in the tiers now.
  static bool HasNewBike();

  // Callbacks run when the server has done it. With `overwriteOld` earlier challenges are forgotten.
  static Routine Async_GetDailyChallengeData(RunsOn, bool overwriteOld, Callback onComplete = {});
  static Routine Async_EnterChallengeTier(RunsOn, std::string challengeId, int tier, Callback onComplete);
  static Routine Async_PurchaseRetryAttempt(RunsOn, std::string challengeId, Callback onComplete);
  // Also waits for the video to close.
  static Routine Async_ClaimRetryForVideo(RunsOn, std::string challengeId, Callback onComplete);

 private:
  static ChallengeData* Find(std::string_view challengeId);
  static size_t BikesOwned();

  static inline std::map<std::string, ChallengeData, std::less<>> challengeDataDict_;
  static inline std::string dailyChallengeId_;
  static inline bool dailyChallengeDataReady_ = false;
  static inline size_t bikesThen_ = 0;  // when it was fetched
};

}  // namespace game
