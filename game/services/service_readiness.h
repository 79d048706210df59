#pragma once

#include <functional>
#include <string>

#include "engine/core/routine.h"

// Hosted events and the challenge have nothing to fetch yet: they are ready at once, and empty.
namespace game {

struct ChallengeData;
struct ChallengeProgress;

struct CustomEventsService {
  static inline bool CustomEventDataReady = true;
  static engine::Routine Async_QueryCustomEvents(engine::Component&) { co_return; }
  static void HandleDeepLinkRedirect(const std::string& /*eventCode*/, std::function<void()> onComplete) {
    onComplete();
  }
};
struct ChallengeService {
  static inline bool DataReady = true;
  static inline const ChallengeData* DailyChallengeData = nullptr;
  static bool HasDailyChallenge();
  static bool DailyChallengeOngoing();
  static bool DailyChallengesUnlocked();
  static bool HasEnteredChallenge();
  static void UseAttempt(const std::string& /*challengeId*/) {}
  static engine::Routine Async_GetDailyChallengeData(engine::Component&, bool /*overwriteOld*/) { co_return; }
  static void UpdateChallengeProgress(const std::string& /*challengeId*/, const ChallengeProgress&) {}
};

}  // namespace game
