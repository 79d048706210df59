#include "game/backend/progress_tracking.h"

#include "game/data/achievements.h"
#include "game/data/season.h"
#include "game/foundation/flags.h"

namespace game {

void ProgressTracking::Take(const std::optional<AchievementTrack>& state) {
  if (state && achievements && Flags::IsFlagEnabled(Flags::Achievements)) achievements(*state);
}

void ProgressTracking::Take(const std::optional<SeasonTrack>& state) {
  if (state && season) season(*state);
}

}  // namespace game
