#pragma once

#include <functional>
#include <string>

#include "engine/core/routine.h"
#include "game/services/achievements_service.h"
#include "game/services/code_redemption_service.h"
#include "game/services/event_service.h"

// The services around events, shop and teams have nothing to fetch yet: they are ready at once, and empty.
namespace game {

struct ChallengeData;
struct ChallengeProgress;
struct NextBoard;
struct TeamProgress;
struct TeamError;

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
struct SeasonService {
  static inline bool SeasonDataReady = true;
  static inline bool HasSeasonData = false, MissionsExpired = false;
  static engine::Routine Async_GetSeason(engine::Component&) { co_return; }
};
struct TeamsService {
  static inline bool FullTeamsQueried = true;
  static engine::Routine Async_GetFullTeamData(engine::Component&) { co_return; }
  static void Hook_GhostDataResponse(const TeamProgress*) {}
  static bool Hook_CheckTeamError(const TeamError* error) { return error != nullptr; }
  static void MarkLootboxClaimed_Local(const std::string& /*lootboxId*/) {}
  static void Hook_AdvanceBoard(const NextBoard&) {}
};

}  // namespace game
