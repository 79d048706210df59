/*
 * Shows the player's season points as a bar that runs towards a level. Enabling the area registers
 * it as an observer and sets the bar at once, while Refresh moves the bar there over kSeconds. The
 * bar remembers the Fill and Score it last displayed, and the next animation starts from those, so
 * one that is cut short goes on from where it stood.
 */
#include "game/events/season/season_points.h"

#include <cmath>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/services/season_service.h"

namespace game {

COMPONENT(SeasonRewardPointsViewArea);

// With 150 points between targets 100 and 200 the bar is half full. If the reward at 100 still
// waits and the one before it is at 50, the sum is (150 - 50) / 50 = 2, which is clamped to a full
// bar. The max with 1 prevents a division by zero when both ends are equal.
RewardPointsProgressBar::Values RewardPointsProgressBar::GetFillValues() {
  if (!SeasonService::HasSeasonData()) return {};
  const SeasonRewardTrackData& levels = SeasonService::SeasonData()->seasonRewardTrack;
  const SeasonTrack& season = *SeasonService::SeasonTrack();
  int from = season.PrevScoreTarget(), to = season.NextScoreTarget();
  if (const RewardTrackItemBase* waits = levels.GetLowestUnclaimedReward()) {
    const RewardTrackItemBase* before = levels.GetPreviousReward(*waits);
    from = before ? before->score : 0;
    to = waits->score;
  }
  return {to, Clamp01(float(season.rewardPoints - from) / float(std::max(1, to - from)))};
}

void RewardPointsProgressBar::SetContent(float fill, int score, int targetScore) {
  Fill = fill;
  Score = std::min(score, targetScore);  // while a level waits to be collected, the player is beyond it
  slider->value = fill;
  points->text = std::to_string(Score);
  target->text = "/" + std::to_string(targetScore);
}

void RewardPointsProgressBar::SetEnabled(bool enabled) const { slider->object().SetActive(enabled); }

void SeasonRewardPointsViewArea::OnEnabled() {
  UIObservables::RegisterObserver(this);
  Show(false);
}

void SeasonRewardPointsViewArea::Refresh() { Show(true); }

void SeasonRewardPointsViewArea::Show(bool animated) {
  // Stopped before anything is set, or the old animation would keep writing its own values over
  // the new ones.
  animateRoutine.Stop();
  if (!SeasonService::HasSeasonData()) return;
  const SeasonTrack& season = *SeasonService::SeasonTrack();
  const bool completed = season.AllPointsCollected();
  progressBar.SetEnabled(!completed);
  completedText->object().SetActive(completed);
  seasonPointsCurrencyView->UpdateValue(season.rewardPoints);
  if (completed) return;
  const auto [target, fill] = RewardPointsProgressBar::GetFillValues();
  if (animated)
    animateRoutine = task_Animate(progressBar.Score, season.rewardPoints, target, progressBar.Fill, fill);
  else
    progressBar.SetContent(fill, season.rewardPoints, target);
}

Routine SeasonRewardPointsViewArea::task_Animate(int scoreFrom, int scoreTo, int target, float fillFrom,
                                                 float fillTo) {
  for (float timer = 0; timer < kSeconds; timer += Time::unscaledDelta) {
    const float part = timer / kSeconds;
    const auto score = static_cast<int>(std::nearbyint(Lerp(float(scoreFrom), float(scoreTo), part)));
    progressBar.SetContent(Lerp(fillFrom, fillTo, part), score, target);
    co_await EndOfFrame();
  }
  // The loop ends before part reaches 1, so the exact end values are set here.
  progressBar.SetContent(fillTo, scoreTo, target);
}

}  // namespace game
