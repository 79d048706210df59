/*
 * Declares the progress item for achievements, which compares the progress before and after a
 * change; oldProgress may be null and then counts as a score of 0.
 */
#pragma once

#include "game/data/goals/achievements.h"
#include "game/widgets/progress/progress_item_base.h"

namespace game {

// Tells that an achievement has advanced.
class AchievementUpdateProgressItem : public ProgressItemBase {
 public:
  FIELDS_OF(AchievementUpdateProgressItem, ProgressItemBase)
  void Show(const AchievementTrack::AchievementData* oldProgress,
            const AchievementTrack::AchievementData& newProgress, const AchievementItemData& achievement,
            float predelay, Disappeared onDisappeared);
};

}  // namespace game
