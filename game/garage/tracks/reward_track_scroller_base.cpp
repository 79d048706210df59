/*
 * Shows a long list of rewards through a set of reused rows. Populate keeps the track lowest first
 * for lookups and makes a second copy, highest first, for display; Focus then picks the place to
 * open at. PlaceOf turns a score into a distance from the top, ScrollTo turns that distance into a
 * first row and a shift of the content, and RegenerateItems fills the rows from there. The
 * progress bar is worked out from the same distances, so it stays in step with the list.
 */
#include "game/garage/tracks/reward_track_scroller_base.h"

#include "engine/math/numbers.h"
#include "engine/ui/ui.h"
#include "game/data/goals/event_data.h"
#include "game/garage/tracks/reward_track_ui_item_base.h"

namespace game {

// ---------------------------------------------------------------- filling

void RewardTrackScrollerBase::Populate(int score, const EventData& event, Object* container) {
  eventData = &event;
  if (progressBar && event.uiDefinition)
    progressBar->PointsCaption(event.uiDefinition->LocalizedPointsCaption());
  Populate(score, event.rewardTrack, container, ItemSource::EventRewardTrack);
}

void RewardTrackScrollerBase::Populate(int score, Track track, Object* container, ItemSource source) {
  // A scroll still under way aims at a place in the former list.
  scrolling_.Stop();
  itemSource = source;
  currentScore = score;
  rewardTrackData = std::move(track);
  topItemScore = rewardTrackData.empty() ? 0 : rewardTrackData.back()->score;
  rewardTrack = rewardTrackData;
  std::ranges::stable_sort(rewardTrack, std::greater(), &RewardTrackItemBase::score);
  if (progressBar) progressBar->Interactable(true);
  if (container) Ui::Layout(*container);
  if (!itemPrototype) return;
  LongListScrollRect::Populate(*itemPrototype, static_cast<int>(rewardTrack.size()));
  Focus(score);
}

void RewardTrackScrollerBase::RegenerateItems() {
  // Rows past the end of the track keep their former content.
  auto index = static_cast<size_t>(firstItemIndex);
  for (const Ref<LongListItem>& row : itemsCache)
    if (auto* item = dynamic_cast<RewardTrackUIItemBase*>(row.Get()); item && index < rewardTrack.size())
      item->SetContent(rewardTrack[index++], rewardTrackData, currentScore, itemSource);
}

RewardTrackUIItemBase* RewardTrackScrollerBase::VisibleRow(size_t k) const {
  return k < itemsCache.size() ? dynamic_cast<RewardTrackUIItemBase*>(itemsCache[k].Get()) : nullptr;
}

void RewardTrackScrollerBase::OnViewClosed() {
  if (progressBar) progressBar->Interactable(false);
}

// ---------------------------------------------------------------- scrolling

// The lowest reward that waits comes first: that is where the player left off.
void RewardTrackScrollerBase::Focus(int score) {
  currentScore = score;
  if (progressBar) progressBar->Rank(score);
  auto waits = std::ranges::find_if(rewardTrackData, &RewardTrackItemBase::CanCollect);
  CenterToScoreWidget(waits != rewardTrackData.end() ? (*waits)->score : score);
  UpdateProgressBar();
}

void RewardTrackScrollerBase::CenterToCurrentScore() {
  scrolling_.Stop();
  CenterToScoreWidget(currentScore);
}

void RewardTrackScrollerBase::CenterToScoreWidget(int score) {
  StopMovement();
  // Half a view less brings the score to the middle.
  if (contentInitialized) ScrollTo(PlaceOf(score) - View().Size().y / 2);
}

// From the top of the whole list to where a score lies: in the middle of its row, or between two.
float RewardTrackScrollerBase::PlaceOf(int score) const {
  auto middleOf = [this](size_t row) { return topMargin + (float(row) + 0.5f) * spacing; };
  size_t below = 0;  // the highest reward that the score has reached
  while (below < rewardTrack.size() && rewardTrack[below]->score > score) ++below;
  // A score at or above the highest reward stays at the top row.
  if (below == 0 || rewardTrack.empty()) return middleOf(0);
  // With rows 100 apart, no top margin and rewards at 300, 200 and 100, a score of 250 lies at 150
  // - 50 = 100, halfway between the upper two.
  float from = below < rewardTrack.size() ? float(rewardTrack[below]->score) : 0;
  float to = float(rewardTrack[below - 1]->score);
  float part = to > from ? Clamp01((float(score) - from) / (to - from)) : 0;
  return middleOf(below) - part * spacing;
}

void RewardTrackScrollerBase::ScrollTo(float fromTop) {
  float whole = topMargin + float(maxItemCount) * spacing + bottomMargin;
  fromTop = std::clamp(fromTop, 0.0f, std::max(0.0f, whole - View().Size().y));
  int lastStart = maxItemCount - static_cast<int>(itemsCache.size());
  // With 20 rewards and 8 rows the first index goes no higher than 12, so that each row has a
  // reward.
  firstItemIndex = std::clamp(static_cast<int>((fromTop - topMargin) / spacing), 0, std::max(0, lastStart));
  RegenerateItems();
  // For 730 from the top, with rows 100 apart and no margin, row 7 comes first and the content
  // stands at 30.
  ShiftContent({0, fromTop - float(firstItemIndex) * spacing - content->position.y});
  cachedScrollRect_y = content->position.y;
}

float RewardTrackScrollerBase::ScrolledBy() const {
  return float(firstItemIndex) * spacing + (content ? content->position.y : 0);
}

void RewardTrackScrollerBase::ScrollToScore(int score) {
  scrolling_.Stop();
  if (contentInitialized) scrolling_ = task_ScrollTo(ScrolledBy(), PlaceOf(score) - View().Size().y / 2);
}

Routine RewardTrackScrollerBase::task_ScrollTo(float from, float to) {
  // Starts at 1, so the first frame already moves and the last one reads the curve at exactly 1.
  for (int step = 1; step <= SCROLLER_STEP_COUNT; ++step) {
    float part = automaticScrollerCurve.Evaluate(float(step) / SCROLLER_STEP_COUNT);
    StopMovement();
    ScrollTo(from + (to - from) * part);
    co_await NextFrame();
  }
}

void RewardTrackScrollerBase::OnLateFrame() {
  LongListScrollRect::OnLateFrame();
  if (!updatedInLastFrame) return;
  UpdateBackgroundColor();
  UpdateProgressBar();
}

void RewardTrackScrollerBase::UpdateProgressBar() {
  if (!progressBar || !contentInitialized) return;
  // A score 300 below the upper edge of a bar 600 high fills it to 300.
  float height = progressBar->Height() + ScrolledBy() - PlaceOf(currentScore);
  progressBar->Position(std::max(height, zeroPosition_y));
}

}  // namespace game
