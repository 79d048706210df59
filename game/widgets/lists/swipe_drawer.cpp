/*
 * Moves a shelf between a closed and an open height and lays its items out as one sideways row or
 * as a grid. The detector passes press and release to SetDragging, and OnFrame does the rest: it
 * follows the finger while the shelf rests, then lets Release choose a goal and MoveShelf glide
 * there. On arrival MoveShelf calls SetPosition, which changes the layout. The shelf counts as
 * resting when currentSize_ and targetSize_ are equal.
 */
#include "game/widgets/lists/swipe_drawer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/math/numbers.h"
#include "engine/ui/ui.h"
#include "game/audio/ui_sounds.h"

namespace game {

COMPONENT(SwipeDrawer);
COMPONENT(SwipeDrawerDragDetector);

namespace {

constexpr int kFewestColumns = 3;
constexpr float kSettled = 4;  // from its goal
constexpr float kHiddenX = -200;

// A tablet has room for more.
int ColumnsIn(float width, const GridLayout& grid) {
  // A row of n cells has n - 1 gaps, so one more gap is added before dividing: a width of 490 with
  // cells of 90 and gaps of 10 gives 500 / 100 = 5 columns.
  const float taken = grid.cellSize.x + grid.spacing.x;
  return taken > 0 ? std::max(kFewestColumns, int((width + grid.spacing.x) / taken)) : kFewestColumns;
}

}  // namespace

void SwipeDrawer::OnStarted() {
  currentSize_ = targetSize_ = heightClosed;
  if (shelfTransform) shelfTransform->size.y = heightClosed;
  if (position_ != Position::Hidden) SetDownPosition();
}

void SwipeDrawer::SetPosition(Position position) {
  bool open = position == Position::Up;
  targetSize_ = open ? heightOpen : heightClosed;
  animStartSize_ = currentSize_;
  if (gridLayout) {
    gridLayout->padding = open ? paddingUpPosition : paddingDownPosition;
    const float width =
        scrollRect ? scrollRect->View().Size().x - paddingUpPosition.left - paddingUpPosition.right : 0;
    gridLayout->columns =
        open ? ColumnsIn(width, *gridLayout) : std::max(1, int(gridLayout->object().Children().size()));
  }
  bool scrolls = scrollRect && scrollRect->content;
  // Needs the old position_, which is why the new one is stored only at the end.
  if (scrolls && position_ == Position::Hidden) UiRect::Of(scrollRect->object()).position.x = shownX_;
  if (scrolls) {
    scrollRect->content->position = {0, items_y};
    scrollRect->StopMovement();
    scrollRect->horizontal = !open;
    scrollRect->vertical = open;
    // The sizes compared below are right only after this layout.
    Ui::Layout(scrollRect->object());
  }
  if (auto* context = dynamic_cast<ISwipeDrawerContext*>(Context.Get())) context->OnDrawerStateChanged(open);
  ShowItems(1);
  if (scrolls) {
    Vec2 hidden = scrollRect->content->Size() - scrollRect->View().Size();
    scrollRect->SetEnabled(!disableScrollRectIfFit || (open ? hidden.y : hidden.x) > 0);
  }
  position_ = position;
  if (handle) handle->SetActive(true);
}

void SwipeDrawer::SetHidden() {
  // Must come before position_ turns Hidden, after which SetDragging does nothing and the
  // highlight would stay.
  SetDragging(false);
  grabbedAt_.reset();
  if (scrollRect) {
    scrollRect->horizontal = scrollRect->vertical = false;
    float& x = UiRect::Of(scrollRect->object()).position.x;
    // A second call while hidden must not store kHiddenX as the place to return to.
    if (position_ != Position::Hidden) shownX_ = x;
    x = kHiddenX;
    scrollRect->SetEnabled(false);
  }
  position_ = Position::Hidden;
  if (handle) handle->SetActive(false);
}

void SwipeDrawer::Realign() {
  if (position_ == Position::Hidden) return SetHidden();
  if (position_ != Position::Undefined) SetPosition(position_);
}

void SwipeDrawer::SetDragging(bool dragging) {
  if (position_ == Position::Hidden) return;
  for (const Ref<Image>& image : highlightedImages)
    if (image) image->color = dragging ? highlightColor : defaultColor;
  dragging_ = dragging;
}

void SwipeDrawer::ShowItems(float alpha) {
  if (!scrollRect || !scrollRect->content) return;
  if (auto* group = scrollRect->content->object().Find<CanvasGroup>()) group->alpha = alpha;
}

void SwipeDrawer::OnFrame() {
  if (position_ == Position::Hidden || !shelfTransform) return;
  if (dragging_ && Approximately(currentSize_, targetSize_)) return FollowFinger();
  if (grabbedAt_) Release();
  if (!Approximately(currentSize_, targetSize_)) MoveShelf();
  shelfTransform->size.y = currentSize_;
}

void SwipeDrawer::FollowFinger() {
  const Canvas* canvas = Canvas::Of(object());
  if (Input::Touches().empty() || !canvas) return;
  float finger = Input::Touches()[0].position.y / canvas->Scale();
  if (!grabbedAt_) grabbedAt_ = finger;
  // currentSize_ keeps the resting height during the drag, so each frame adds the whole pull to
  // it.
  pulled_ = finger - *grabbedAt_;
  shelfTransform->size.y = std::clamp(currentSize_ + pulled_, heightClosed, heightOpen);
}

void SwipeDrawer::Release() {
  grabbedAt_.reset();
  // Without a start size the shelf only springs back: after a pull of 15 from 180 it glides from
  // 195 to 180 and the layout stays.
  animStartSize_.reset();
  currentSize_ = std::clamp(currentSize_ + pulled_, heightClosed, heightOpen);
  if (std::abs(pulled_) < SWIPE_THRESHOLD) return;
  targetSize_ = pulled_ > 0 ? heightOpen : heightClosed;
  if (Approximately(currentSize_, targetSize_)) {
    // One unit short, OnFrame still sees a way to go and MoveShelf settles it through SetPosition;
    // at the exact goal the layout would not change.
    currentSize_ = targetSize_ + (pulled_ > 0 ? -1 : 1);  // pulled all the way: it has yet to arrive
  } else {
    UISounds::Play(AudioEnum::MenuClick2);
  }
  animStartSize_ = currentSize_;
}

void SwipeDrawer::MoveShelf() {
  currentSize_ = SmoothDamp(currentSize_, targetSize_, velocity_, smoothTime, Time::delta);
  transitioning_ = std::abs(currentSize_ - targetSize_) >= kSettled;
  if (!transitioning_) {
    currentSize_ = targetSize_;
    velocity_ = 0;
    if (animStartSize_) SetPosition(targetSize_ == heightClosed ? Position::Down : Position::Up);
  } else if (animStartSize_) {
    // 1 at the start and 0 at the goal: on the way from 180 to 680, a height of 430 gives 0.5.
    // SetPosition puts it back to 1.
    ShowItems(InverseLerp(targetSize_, *animStartSize_, currentSize_));  // they come back in their new order
  }
}

void SwipeDrawerDragDetector::OnPointerDown(PointerEvent&) {
  if (!swipeDrawer) return;
  if (swipeDrawer->DrawerPosition() != SwipeDrawer::Position::Hidden) UISounds::Play(AudioEnum::MenuClick);
  swipeDrawer->SetDragging(true);
}

void SwipeDrawerDragDetector::OnPointerUp(PointerEvent&) {
  if (swipeDrawer) swipeDrawer->SetDragging(false);
}

}  // namespace game
