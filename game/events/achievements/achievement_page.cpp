/*
 * Shows the achievements page, loading the player's achievements first if there are none yet, and
 * refreshes its header and current tab.
 */
#include "game/events/achievements/achievement_page.h"

#include "game/foundation/busy_scope.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/achievements_service.h"

namespace game {

COMPONENT(AchievementViewHeader);
COMPONENT(AchievementPage);

void AchievementViewHeader::SetContent() {
  achievementTitle->text = LocalizationHelper::Find("ACHIEVEMENTS");
}

void AchievementPage::Show() {
  // A second call while the first is still loading is ignored, so the page isn't requested twice.
  if (showing_.Done()) showing_ = task_Show();
}

Routine AchievementPage::task_Show() {
  if (!AchievementsService::AchievementTrack()) {
    BusyScope busy;
    co_await AchievementsService::Async_GetAchievements(*this);
  }
  Page::Show();
}

void AchievementPage::RefreshContent() {
  header->SetContent();
  achievementTabs->ActivateTab(achievementTabs->CurrentTab());
}

}  // namespace game
