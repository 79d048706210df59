#pragma once

#include "engine/core/routine.h"
#include "engine/ui/text.h"
#include "game/events/achievements/achievement_tabs.h"
#include "game/ui/page.h"

namespace game {

class AchievementViewHeader : public engine::Component {
 public:
  FIELDS(AchievementViewHeader, achievementTitle)
  Ref<Text> achievementTitle;
  void SetContent();
};

// "ACHIEVEMENTS": what the player has done since his first race, and what it brings him.
class AchievementPage : public Page {
 public:
  FIELDS_OF(AchievementPage, Page, header, achievementTabs)
  Ref<AchievementViewHeader> header;
  Ref<AchievementTabs> achievementTabs;

  void Show() override;
  void PreparePage() override { RefreshContent(); }
  void RefreshContent();

 private:
  engine::Routine task_Show();
  engine::Routine showing_;
};

}  // namespace game
