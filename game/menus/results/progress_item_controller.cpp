/*
 * Compares new states of achievements and season missions with those the services hold, and hands
 * what has advanced to the progress view. It registers as tracker with both services once they are
 * ready and withdraws when destroyed. The old state is copied before the new one is set, as it is
 * the base of the comparison. A season answer that leaves too much open is not stored; the season
 * is fetched anew instead.
 */
#include "game/menus/results/progress_item_controller.h"

#include "game/events/season/season_page.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(ProgressItemController);

Routine ProgressItemController::task_Initialize() {
  // The waits run one after the other, so the season gets its tracker only after the achievements
  // have theirs.
  co_await Until(AchievementsService::Initialized);
  AchievementsService::SetTracker(this);
  co_await Until(SeasonService::Initialized);
  SeasonService::SetTracker(this);
}

void ProgressItemController::OnDestroyed() {
  // Another tracker may have taken over by now, and its registration must stay.
  if (AchievementsService::Tracker() == this) AchievementsService::SetTracker(nullptr);
  if (SeasonService::Tracker() == this) SeasonService::SetTracker(nullptr);
}

void ProgressItemController::UpdateAchievementTracking(const AchievementTrack& state) {
  AchievementTrack old;
  if (const AchievementTrack* known = AchievementsService::AchievementTrack()) old = *known;
  AchievementsService::SetAchievementTrack(state);
  for (const AchievementTrack::AchievementData& now : state.progress) {
    auto before = std::ranges::find(old.progress, now.id, &AchievementTrack::AchievementData::id);
    // Points into the local copy, so it is valid only until this method returns.
    const AchievementTrack::AchievementData* known = before == old.progress.end() ? nullptr : &*before;
    const AchievementItemData* item = AchievementItemData::FindItemById(now.id);
    int score = known ? known->score : 0;
    if (!item || now.score <= score || now.level >= static_cast<int>(item->levels.size()) ||
        score >= now.maxScore)
      continue;
    // True only for the step across the threshold. With nextLevelScore 10 and a claimable
    // achievement, going from 8 to 10 counts, while going from 10 to 12 does not count again.
    const bool levelReached = now.IsClaimable() && score < now.nextLevelScore;
    if (item->onlyLevelProgress && !levelReached) continue;
    if (item->IsCollectable()) Flags::SetLocalFlag(Flags::AchievementsCanCollectItems, true);
    progressUpdateView->OnAchievementUpdated(known, now, *item);
  }
}

void ProgressItemController::UpdateSeasonTracking(const SeasonTrack& state) {
  // Without missions on both sides there is nothing to compare, and the held track stays as it is.
  if (state.missions.empty() || !SeasonService::HasSeasonData()) return;
  const SeasonTrack old = *SeasonService::SeasonTrack();
  if (old.missions.empty()) return;
  bool sameMissions = old.missionGenerationTime == state.missionGenerationTime;
  if (sameMissions && old.missions.size() != state.missions.size()) return;
  const bool seasonOver = DataContext::Current().Now() >= SeasonService::SeasonData()->endsAt;
  if (!sameMissions &&
      (seasonOver || old.freeTrackState.claimed.size() != state.freeTrackState.claimed.size())) {
    RefreshSeason();  // more has happened than this answer tells: the state may be the next season's
    return;
  }
  const bool looksAtThem = PagesStack::IsInStack(PagesStack::Find("SEASON"));
  for (size_t i = 0; i < state.missions.size(); ++i) {
    const MissionData& now = state.missions[i];
    // Missions are matched by place and id together, so one that has moved within the list counts
    // as unknown.
    const MissionData* before =
        i < old.missions.size() && old.missions[i].id == now.id ? &old.missions[i] : nullptr;
    if (sameMissions && !before) continue;
    // In a new set only repeatable missions go on from their old score; the others are measured
    // from zero.
    if (!sameMissions && !now.repeatable) before = nullptr;
    bool advanced = now.score > (before ? before->score : 0);
    if (advanced) progressUpdateView->OnMissionUpdated(before, now);
    // Within the same set a completed, unclaimed mission raises the flag; in a new set, one
    // without a predecessor and without score does. Neither happens while the season page is in
    // the stack.
    if (!looksAtThem && (sameMissions ? now.IsCompleted() && !now.claimed : !before && !advanced))
      Flags::SetLocalFlag(Flags::PersonalSeasonCanCollectMissions, true);
  }
  SeasonService::SetSeasonTrack(state);
}

Routine ProgressItemController::RefreshSeason() {
  // Read before the wait: if the menu loads only while the season is being fetched, the page is
  // not refreshed from here.
  const bool inMenu = SceneLoader::IsMainMenuLoaded();
  co_await SeasonService::Async_GetSeason(*this);
  auto* page = PagesStack::Find<SeasonPage>("SEASON");
  if (inMenu && PagesStack::IsInStack(page)) page->RefreshContent();
  UIObservables::Refresh();
}

}  // namespace game
