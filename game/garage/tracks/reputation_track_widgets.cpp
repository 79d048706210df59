/*
 * Holds the small widgets around a track: the collect button, the bar beside the list and the
 * lights of the scroll buttons. A row gives the button its state and gets the tap back through
 * OnCollect. The scroller feeds the bar with a height in canvas units, and the bar's buttons call
 * the scroller in return.
 */
#include "game/garage/tracks/reputation_track_widgets.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "game/garage/tracks/reward_track_scroller_base.h"
#include "game/garage/tracks/reward_track_ui_item_base.h"

namespace game {

COMPONENT(ReputationTrackCollectButton);
COMPONENT(ReputationTrackProgressBar);
COMPONENT(ReputationTrackQuickScrollHighlightListener);

void ReputationTrackCollectButton::SetContent(State state) {
  // Undefined leaves the looks alone, while Hidden switches off the button and all three layouts.
  if (state == State::Undefined) return;
  if (button) button->SetEnabled(state == State::Collectable);
  if (layoutCollect) layoutCollect->SetActive(state == State::Collectable);
  if (layoutLocked) layoutLocked->SetActive(state == State::Locked);
  if (layoutCollected) layoutCollected->SetActive(state == State::Collected);
}

void ReputationTrackCollectButton::OnClick() {
  if (item) item->OnCollect(this);
  // Comes last, since the row may redraw this button during OnCollect.
  SetContent(State::Collected);
}

void ReputationTrackProgressBar::OnCreated() {
  if (barImage) barImage->SetEnabled(false);
}

float ReputationTrackProgressBar::Height() const { return container ? container->Size().y : 0; }

void ReputationTrackProgressBar::Position(float value) {
  if (barImage && barImage->enabled() != (value >= 0)) barImage->SetEnabled(value >= 0);
  float height = Height();
  // A value of 150 in a height of 600 fills a quarter; without a height the fill is empty.
  float part = height > 0 ? Clamp01(value / height) : 0;
  if (barImage) {
    UiRect& fill = barImage->rect();
    fill.anchorMax = {1, part};
    fill.position.y = 0;
  }
  if (!marker) return;
  bool seen = value > 0 && value <= height;
  if (marker->object().activeSelf() != seen) marker->object().SetActive(seen);
  // Capped at half, so that the lower bound of the clamp does not pass the upper: a margin of 40
  // in a height of 60 gives 0.5 for both.
  const float margin = height > 0 ? std::min(markerMargin / height, 0.5f) : 0;
  marker->anchorMin.y = marker->anchorMax.y = std::clamp(part, margin, 1 - margin);
}

void ReputationTrackProgressBar::Rank(int score) {
  if (rankText) rankText->text = std::to_string(score);
}

void ReputationTrackProgressBar::PointsCaption(std::string caption) {
  if (pointsCaption) pointsCaption->text = std::move(caption);
}

void ReputationTrackProgressBar::Interactable(bool interactable) {
  CanvasGroup* group = object().Find<CanvasGroup>();
  if (group) group->interactable = group->blocksTouches = interactable;
}

void ReputationTrackProgressBar::OnClick_Focus() {
  if (scrollerBase) scrollerBase->CenterToCurrentScore();
}
void ReputationTrackProgressBar::OnClick_ScrollToTop() {
  if (scrollerBase) scrollerBase->CenterToTopScore();
}
void ReputationTrackProgressBar::OnClick_ScrollToBottom() {
  if (scrollerBase) scrollerBase->CenterToBottomScore();
}

void ReputationTrackQuickScrollHighlightListener::Light(bool on) {
  for (const Ref<Image>& image : highlightImages)
    if (image) image->SetEnabled(on);
}

}  // namespace game
