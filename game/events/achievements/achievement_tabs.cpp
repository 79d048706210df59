/*
 * Keeps the score on an achievement tab button up to date: the button registers as an observer
 * while enabled, and Refresh reads the score anew.
 */
#include "game/events/achievements/achievement_tabs.h"

#include "game/services/achievements_service.h"

namespace game {

COMPONENT(AchievementTabButton);
COMPONENT(AchievementTabs);

void AchievementTabButton::OnEnabled() {
  UIObservables::RegisterObserver(this);
  Refresh();
}

void AchievementTabButton::Refresh() {
  const AchievementTrack* state = AchievementsService::AchievementTrack();
  // Without a track the number shown before stays; a button without a currencyView shows none.
  if (state && currencyView) currencyView->UpdateValue(state->score);
}

}  // namespace game
