/*
 * Fills a progress item with an achievement's icon, its texts and the step from the old score to
 * the new one.
 */
#include "game/events/achievements/achievement_update_progress_item.h"

#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(AchievementUpdateProgressItem);

void AchievementUpdateProgressItem::Show(const AchievementTrack::AchievementData* oldProgress,
                                         const AchievementTrack::AchievementData& newProgress,
                                         const AchievementItemData& achievement, float predelay,
                                         Disappeared onDisappeared) {
  // Picks the texts and the target alike, and must be a valid index into the achievement's levels.
  const int level = newProgress.level;
  if (icon) icon->sprite = UIBank::FindSprite("ACHIEVEMENT_" + achievement.id);
  // Without old progress the count starts at 0: a first score of 3 towards a target of 10 gives
  // {0, 3, 10}.
  Begin(Type::Achievement, achievement.GetLocalizedName(level), achievement.GetLocalizedDescription(level),
        {oldProgress ? oldProgress->score : 0, newProgress.score, achievement.levels[size_t(level)].target},
        predelay, std::move(onDisappeared));
}

}  // namespace game
