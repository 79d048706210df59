#include "game/backend/progress_tracking.h"

#include "game/backend/service_calls.h"
#include "game/data/goals/achievements.h"
#include "game/data/goals/season.h"
#include "game/foundation/flags.h"

namespace game {

// Only while the game has achievements.
void ProgressTracking::TakeAchievements(const std::optional<AchievementTrack>& state) {
  if (state && Flags::IsFlagEnabled(Flags::Achievements))
    Upstairs<ServiceCalls>().UpdateAchievementTracking(*state);
}

void ProgressTracking::TakeSeason(const std::optional<SeasonTrack>& state) {
  if (state) Upstairs<ServiceCalls>().UpdateSeasonTracking(*state);
}

}  // namespace game
