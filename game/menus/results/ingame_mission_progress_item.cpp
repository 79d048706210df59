/*
 * Fills one line with a team mission and animates its bar. SetContent turns the amounts into
 * shares of the target and shows the old state; the end of the appear animation then starts
 * task_AnimateProgress, which works only from those stored shares, so SetContent has to come
 * first.
 */
#include "game/menus/results/ingame_mission_progress_item.h"

#include "engine/core/time.h"
#include "game/data/teams/teams.h"
#include "game/services/teams_service.h"

namespace game {

COMPONENT(IngameMissionProgressItem);

using Bar = MissionProgressBar::FillBarType;

void IngameMissionProgressItem::SetContent(const MissionProgress& progress) {
  const TeamProgress* race = TeamsService::LastRaceProgress();
  const Board* board =
      race && race->board ? TeamsData::FindBoard(race->board->tier, race->board->board) : nullptr;
  const Mission* listed = board ? board->FindMission(progress.mission) : nullptr;
  if (!listed) return;  // the line stays empty
  // A copy, because its target is replaced by the one the race reported and the board's own
  // mission must stay as it is.
  Mission mission = *listed;
  mission.OverrideMissionTarget(progress.target);
  descriptionText->text = mission.LocalizedDescription();
  missionIcon->sprite = mission.Icon();
  auto share = [&progress](int amount) {
    return Clamp01(static_cast<float>(amount) / static_cast<float>(std::max(progress.target, 1)));
  };
  const int normal = progress.previous + progress.contributionNormal;
  const bool perk = !progress.perkId.empty();
  initialFill_ = share(progress.previous);
  // With 20 before, 30 from the race, 10 from the perk and a target of 100, the shares are 0.2,
  // 0.5 and 0.6. Without a perk the bar goes straight to the current amount.
  normalFill_ = share(perk ? normal : progress.current);
  perkFill_ = perk ? share(normal + progress.contributionPerk) : 0;
  target_ = progress.target;
  progressBar.SetFill(Bar::Normal, initialFill_, target_);
}

void IngameMissionProgressItem::OnAnimationEvent(std::string_view name, std::string_view) {
  if (name == "AnimEvent_AppearFinished") task_AnimateProgress();
}

// What the perk has added comes in its own colour, and melts into the bar at the end.
Routine IngameMissionProgressItem::task_AnimateProgress() {
  progressBar.SetFill(Bar::Perk, 0, target_);
  progressBar.SetCheck(false);
  if (perkFill_ <= normalFill_) {
    co_await task_Fill(Bar::Normal, initialFill_, normalFill_, normalFill_, FILL_DURATION);
  } else {
    // The time is split by distance, so both colours move at the same speed: shares of 0.2, 0.5
    // and 0.6 give 0.75 s and 0.25 s. The second part lasts at least one fixed step, which keeps
    // it above zero.
    const float first = FILL_DURATION * (normalFill_ - initialFill_) / (perkFill_ - initialFill_);
    const float second = std::max(FILL_DURATION - first, Time::fixedStep);
    co_await task_Fill(Bar::Normal, initialFill_, normalFill_, first, first);
    co_await task_Fill(Bar::Perk, normalFill_, perkFill_, second, second);
    progressBar.SetFill(Bar::Normal, perkFill_, target_);
  }
  if (std::max(normalFill_, perkFill_) >= 1) {
    bgImage->color = completeColor;
    progressBar.SetCheck(true);
  }
}

Routine IngameMissionProgressItem::task_Fill(Bar bar, float from, float to, float fullAfter, float duration) {
  for (float elapsed = 0; elapsed < duration; elapsed += Time::unscaledDelta) {
    progressBar.SetFill(bar, fullAfter > 0 ? Lerp(from, to, Clamp01(elapsed / fullAfter)) : to, target_);
    co_await EndOfFrame();
  }
  // The last frame of the loop may stop short of the goal, so it is set exactly here.
  progressBar.SetFill(bar, to, target_);
}

}  // namespace game
