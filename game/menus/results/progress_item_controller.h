#pragma once

#include "engine/core/routine.h"
#include "game/menus/results/progress_update_view.h"
#include "game/services/achievements_service.h"
#include "game/services/season_service.h"

namespace game {

// Takes each new state of achievements and season that an answer of the server brings, keeps it, and lets the
// player see what has advanced. It outlives scenes.
class ProgressItemController : public Component, public IAchievementTracking, public ISeasonMissionTracking {
 public:
  FIELDS(ProgressItemController, progressUpdateView)
  Ref<ProgressUpdateView> progressUpdateView;

  void UpdateAchievementTracking(const AchievementTrack& state) override;
  void UpdateSeasonTracking(const SeasonTrack& state) override;

  void OnStarted() override { task_Initialize(); }
  void OnDestroyed() override;

 private:
  Routine task_Initialize();
  Routine RefreshSeason();
};

}  // namespace game
