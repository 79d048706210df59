/*
 * Declares the achievements tab, which fills its scroll view with copies of a prototype row, a few
 * at a time.
 */
#pragma once

#include <vector>
#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "game/events/achievements/achievement_item.h"
#include "game/events/achievements/achievement_tabs.h"

namespace game {

// All achievements: what can be collected first, and what is finished last.
class AchievementsTabViewItems : public AchievementTabViewBase {
 public:
  FIELDS_OF(AchievementsTabViewItems, AchievementTabViewBase, scrollRect, scrollViewCanvasGroup,
            scrollRectContent, achievementItemPrototype)
  Ref<ScrollRect> scrollRect;
  Ref<CanvasGroup> scrollViewCanvasGroup;
  Ref<Object> scrollRectContent;
  Ref<AchievementItem> achievementItemPrototype;

  void OnFocusGained() override;
  void OnFocusLost() override;
  void Populate() override;
  // Static, because AchievementsButton calls it without having a tab.
  static void CheckForRewardFlag();

 private:
  // Takes the vector by value, since the routine goes on after Populate has returned.
  engine::Routine task_Fill(std::vector<const AchievementItemData*> items);

  // Kept so that a new fill or the loss of focus can stop it.
  engine::Routine filling_;
};

}  // namespace game
