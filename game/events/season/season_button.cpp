/*
 * Keeps the main page's season button in step with the season's missions and points. Each time it
 * is enabled, a routine hides it until there is season data, picks one of four layouts, and then
 * waits for the missions to expire. Refresh makes smaller changes in between, and starts the
 * routine anew when the missions' deadline has moved.
 */
#include "game/events/season/season_button.h"

#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/season_service.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(SeasonButton);

// Time has passed, a click has turned it grey, and its task has ended when it was switched off.
void SeasonButton::OnEnabled() {
  UIObservables::RegisterObserver(this);
  initializing_ = task_Initialize();
}

Routine SeasonButton::task_Initialize() {
  canvasGroup->SetVisible(false);
  co_await Until(SeasonService::HasSeasonData);
  const SeasonTrack& season = *SeasonService::SeasonTrack();
  // Remembered so that Refresh can tell whether the missions on show are still the same.
  missionsDeadline_ = season.missionsDeadline;
  // The order is a ranking: a finished season hides everything else, and new missions come before
  // rewards to claim. With both new and completed missions, the layout for new ones shows.
  ActivateLayout(season.AllPointsCollected()     ? layoutCompleted
                 : season.NewMissionsAvailable() ? layoutNewMissions
                 : season.HasCompletedMissions() ? layoutClaim
                                                 : layoutRegular);
  ShowProgress();
  initialized = true;
  Flags::SetLocalFlag(Flags::PersonalSeasonCanCollectRewards, season.CanCollectRewards());
  newMissionsTimerView->CountDown(season.missionsDeadline);
  newMissionsTimerView->object().SetActive(season.AllMissionsCompleted());
  canvasGroup->SetVisible(true);
  // The routine stays alive here until the missions run out, which is why it has to be stopped
  // before another one starts.
  co_await Until(SeasonService::MissionsExpired);
  ActivateLayout(layoutNewMissions);
}

void SeasonButton::ActivateLayout(const ButtonLayout& layout) {
  button->target = layout.buttonHighlight;
  // Roots that are already in the right state are left alone, so a repeated call doesn't switch
  // them again.
  for (const ButtonLayout* each : {&layoutClaim, &layoutNewMissions, &layoutRegular, &layoutCompleted})
    if (each->root->activeSelf() != (each == &layout)) each->root->SetActive(each == &layout);
}

void SeasonButton::ShowProgress() {
  const SeasonTrack& season = *SeasonService::SeasonTrack();
  const auto [target, fill] = RewardPointsProgressBar::GetFillValues();
  progressBar.SetContent(fill, season.rewardPoints, target);
  seasonNameLabel->text = SeasonService::SeasonData()->LocalizedName();
  collectMessageLabel->text =
      LocalizationHelper::Find(season.CanCollectRewards() ? "SEASON_ENDED_COLLECT_REWARDS_SHORT"
                                                          : "SEASON_ENDED_NEW_SEASON_STARTS_SOON");
}

void SeasonButton::Refresh() {
  if (!initialized || !SeasonService::HasSeasonData()) return;
  const SeasonTrack& season = *SeasonService::SeasonTrack();
  if (season.missionsDeadline != missionsDeadline_) {  // other missions, or even the next season
    // The old routine may still be waiting for the expiry, and would then change the layout
    // alongside the new one.
    initializing_.Stop();
    initializing_ = task_Initialize();
    return;
  }
  ShowProgress();
  // Unlike the routine, this doesn't turn to the layouts for new missions or regular play.
  // Completed missions don't bring back the claim layout while the season page is in the stack.
  if (season.AllPointsCollected())
    ActivateLayout(layoutCompleted);
  else if (season.HasCompletedMissions() && !PagesStack::IsInStack(PagesStack::Find("SEASON")))
    ActivateLayout(layoutClaim);
}

void SeasonButton::OnClick() {
  if (!initialized || !SeasonService::HasSeasonData() || CheckFtueBlock()) return;
  if (Page* page = PagesStack::Find("SEASON")) page->Show();
  // Opening the page counts as having seen the news, so the button turns regular, unless all
  // points are collected.
  if (!SeasonService::SeasonTrack()->AllPointsCollected()) ActivateLayout(layoutRegular);
}

// The tutorial has led the player here, and now shows the season itself.
bool SeasonButton::CheckFtueBlock() { return Upstairs<TutorialCalls>().Reached(Milestone::SeasonOpened); }

}  // namespace game
