/*
 * Fills the missions tab with the list of missions, or with a text once all points are collected
 * or the season is over. Populate builds the rows while the canvas group is hidden, and
 * task_Reveal shows them a frame later. When the missions run out, task_Renew fetches the season
 * and refreshes the whole page if another season has come, or else just this list.
 */
#include "game/events/season/season_tab_view_missions.h"

#include <algorithm>

#include "game/events/season/season_page.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/season_service.h"

namespace game {

COMPONENT(SeasonMissionsRenewItem);
COMPONENT(SeasonTabViewMissions);

// Needs season data; Populate has checked for it before it adds this row.
void SeasonMissionsRenewItem::Initialize(SeasonTabViewMissions& view) {
  timerView->SetTime(SeasonService::SeasonTrack()->missionsDeadline);
  timerView->SetTimeEndCallback([this, view = Ref<SeasonTabViewMissions>(&view)] {
    timerView->SetTimeEndCallback({});
    if (view) view->OnMissionsExpired();
  });
}

// Equal missions give false both ways, so the stable sort keeps them in the order they came in. A
// daily premium, a repeatable free and a repeatable premium mission end up as repeatable premium,
// repeatable free, daily premium.
bool MissionDataComparer::Compare(const MissionData& a, const MissionData& b) {
  if (a.repeatable != b.repeatable) return a.repeatable;
  return a.requireSeasonPass && !b.requireSeasonPass;
}

void SeasonTabViewMissions::OnFocusGained() {
  SeasonTabViewBase::OnFocusGained();
  Flags::SetLocalFlag(Flags::PersonalSeasonCanCollectMissions, false);
  PopulateWhenSeen();
}

void SeasonTabViewMissions::OnFocusLost() {
  revealing_.Stop();  // the other tab is in front now
  SeasonTabViewBase::OnFocusLost();
}

void SeasonTabViewMissions::Populate() {
  if (!SeasonService::HasSeasonData()) return;
  content->DestroyChildren();
  const SeasonTrack& track = *SeasonService::SeasonTrack();
  const bool completed = track.AllPointsCollected();
  const bool ended = DataContext::Current().Now() > SeasonService::SeasonData()->endsAt;
  ShowList(!completed && !ended);
  if (completed || ended) {
    // A season that is both completed and over gets the text for completion.
    completed ? SetCompletedText() : SetEndedText();
    // An earlier call may have left the group hidden, and no reveal follows on this path.
    canvasGroup->SetVisible(true);
    return;
  }
  canvasGroup->SetVisible(false);  // until its rows have their places

  std::vector<MissionData> missions = track.missions;
  std::ranges::stable_sort(missions, &MissionDataComparer::Compare);
  AddCopy(*repeatingMissionDelimiterPrototype, *content);
  bool daily = false;
  for (const MissionData& mission : missions) {
    // The exchange lets the first daily mission through once, so the delimiter and the countdown
    // stand right before it. This needs the repeatable missions sorted to the front. Without any
    // daily mission there is no countdown row.
    if (!mission.repeatable && !std::exchange(daily, true)) {
      AddCopy(*dailyDelimiterPrototype, *content);
      AddRow(renewItemPrototype, *content).Initialize(*this);
    }
    AddRow(missionItemPrototype, *content).SetContent(mission, *this);
  }
  // A reveal left from an earlier call would show the new rows too soon.
  revealing_.Stop();
  revealing_ = task_Reveal();
}

Routine SeasonTabViewMissions::task_Reveal() {
  co_await NextFrame();
  // Scrolled before the group becomes visible, so the jump isn't seen.
  scrollRect->SetVerticalPosition(1);
  canvasGroup->SetVisible(true);
}

void SeasonTabViewMissions::ShowList(bool list) {
  scrollViewCanvasGroup->SetVisible(list);
  completedViewCanvasGroup->SetVisible(!list);
}

void SeasonTabViewMissions::OnAllPointsCollected() {
  SetCompletedText();
  ShowList(false);
}

void SeasonTabViewMissions::SetCompletedText() {
  completedHeader->text = LocalizationHelper::Find("SEASON_SEASON_COMPLETE");
  completedLabel->text = LocalizationHelper::Find(SeasonService::SeasonTrack()->CanCollectRewards()
                                                      ? "SEASON_ENDED_COLLECT_REWARDS"
                                                      : "SEASON_ENDED_NEW_SEASON_STARTS_SOON");
}

void SeasonTabViewMissions::SetEndedText() {
  using Helper = LocalizationHelper;
  completedHeader->text = Helper::Stylize(Helper::Find("SEASON_ENDED"), Helper::StylizeOption::AllCaps);
  // The label is emptied when nothing is left to collect, so that no earlier text remains.
  completedLabel->text = SeasonService::SeasonTrack()->CanCollectRewards()
                             ? Helper::Find("SEASON_ENDED_COLLECT_REWARDS_SHORT")
                             : "";
}

// With the last missions of a season comes the next one, and all of the page changes.
Routine SeasonTabViewMissions::task_Renew() {
  if (!SeasonService::MissionsExpired()) co_return;
  // Copied, because the fetch may replace the data it is read from.
  const std::string season = SeasonService::SeasonData()->id;
  {
    BusyScope busy;
    co_await SeasonService::Async_GetSeason(*this);
  }
  auto* page = object().FindInParents<SeasonPage>();
  if (page && SeasonService::HasSeasonData() && SeasonService::SeasonData()->id != season)
    page->RefreshContent();
  else if (Visible())
    Populate();
}

}  // namespace game
