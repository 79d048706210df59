#include "game/backend/progress_tracking.h"

#include "engine/core/log.h"
#include "game/backend/service_calls.h"
#include "game/data/goals/achievements.h"
#include "game/data/goals/season.h"
#include "game/foundation/flags.h"

namespace game {

namespace {

// Whatever goes wrong with a card, the rest of the answer is booked.
template <class Show>
void Safely(Show show) {
  try {
    show();
  } catch (const std::exception& error) {
    engine::Log::Error("Progress", error.what());
  }
}

}  // namespace

// Only while the game has achievements.
void ProgressTracking::TakeAchievements(const std::optional<AchievementTrack>& state) {
  if (state && Flags::IsFlagEnabled(Flags::Achievements))
    Safely([&] { Upstairs<ServiceCalls>().UpdateAchievementTracking(*state); });
}

void ProgressTracking::TakeSeason(const std::optional<SeasonTrack>& state) {
  if (state) Safely([&] { Upstairs<ServiceCalls>().UpdateSeasonTracking(*state); });
}

}  // namespace game
