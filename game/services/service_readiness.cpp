/*
 * Tells from the daily challenge's data and the flags whether there is one, whether it still runs
 * and whether the player has entered it.
 */
#include "game/services/service_readiness.h"

#include "game/data/challenge_data.h"
#include "game/data/data_context.h"
#include "game/foundation/flags.h"

namespace game {

bool ChallengeService::HasDailyChallenge() {
  return DailyChallengeData && Flags::IsFlagEnabled(Flags::DailyChallenges);
}

bool ChallengeService::DailyChallengeOngoing() {
  // The flag plays no part here. An end of 500 is over at 500.
  return DailyChallengeData && DailyChallengeData->endsAt > DataContext::Current().Now();
}

bool ChallengeService::DailyChallengesUnlocked() { return Flags::IsFlagEnabled(Flags::EnterDailyChallenges); }

bool ChallengeService::HasEnteredChallenge() {
  return HasDailyChallenge() && DailyChallengeData->progress.selectedTier != 0;
}

}  // namespace game
