/*
 * Scrolls a drawer's list so that an item comes into view. WayIntoView works out the shift, which
 * EnforceSelectedItemToView applies at once or hands to task_RealignScrollbox to glide. Both ways
 * end by clamping the scroll position, since the margins may ask for more than the list has.
 */
#include "game/widgets/lists/swipe_drawer_view_base.h"

#include "engine/core/time.h"
#include "game/ui/ui_extensions.h"

namespace game {

namespace {

constexpr float kLeftMargin = 15, kRightMargin = 52;  // canvas units
constexpr float kGlide = 0.15f;                       // seconds

// Lets a list be dragged again, however the glide ends.
struct Held {
  explicit Held(ScrollRect& list) : held(list) { list.SetEnabled(false); }
  // Runs too when the coroutine is destroyed before its end; the list may be gone by then.
  ~Held() {
    if (held) held->SetEnabled(true);
  }
  Ref<ScrollRect> held;
};

}  // namespace

Vec2 SwipeDrawerViewBase::WayIntoView(const UiRect& item) const {
  Rect view = scrollRect->View().Local();
  Vec3 corner = item.WorldCorners()[1];
  // Measured from the view's top left corner, with y falling below 0 further down.
  Vec2 topLeft = scrollRect->View().FromScreen({corner.x, corner.y}) - Vec2{view.x, view.Top()};
  float height = item.Size().y;
  if (!scrollRect->vertical) {
    float limit = view.width - height - kRightMargin;
    return {topLeft.x > limit ? limit - topLeft.x : topLeft.x < 0 ? kLeftMargin - topLeft.x : 0, 0};
  }
  if (scrollRect->horizontal) return {};
  // In a view 600 high, an item of 100 with 20 to stay free may have its top no lower than -480;
  // from -550 it moves up by 70.
  float lowest = height - view.height + BottomMarginFudge();
  return {0, topLeft.y < lowest ? lowest - topLeft.y : std::min(0.0f, TopMarginFudge() - topLeft.y)};
}

void SwipeDrawerViewBase::KeepContentInView() {
  Vec2 place = scrollRect->NormalizedPosition();
  scrollRect->SetNormalizedPosition({Clamp01(place.x), Clamp01(place.y)});
}

void SwipeDrawerViewBase::EnforceSelectedItemToView(bool immediate, const UiRect* item) {
  if (!item || !scrollRect || !scrollRect->content) return;
  Vec2 offset = WayIntoView(*item);
  if (offset == Vec2{}) return;
  if (!immediate) return void(task_RealignScrollbox(offset, kGlide));
  scrollRect->content->position += offset;
  KeepContentInView();
}

Routine SwipeDrawerViewBase::task_ScrollIntoView(Ref<UiRect> item) {
  co_await NextFrame();
  EnforceSelectedItemToView(false, item.Get());
}

void SwipeDrawerViewBase::Focus(const Component* item) {
  if (!scrollRect) return;
  if (item) {
    ScrollRectExtension::Ext_FocusToChild(*scrollRect, UiRect::Of(item->object()));
  } else if (swipeDrawer && swipeDrawer->DrawerPosition() == SwipeDrawer::Position::Up) {
    scrollRect->SetVerticalPosition(0);
  } else if (swipeDrawer && swipeDrawer->DrawerPosition() == SwipeDrawer::Position::Down) {
    scrollRect->SetHorizontalPosition(0);
  }
}

Routine SwipeDrawerViewBase::task_RealignScrollbox(Vec2 offset, float duration) {
  Vec2 start = scrollRect->content->position;
  scrollRect->StopMovement();
  Held held(*scrollRect);
  for (float t = 0; t < duration; t += Time::delta) {
    // Starts slowly: half the time covers a quarter of the way.
    scrollRect->content->position = start + offset * (t * t / (duration * duration));
    co_await NextFrame();
  }
  // The last step of the loop stops short of the goal.
  scrollRect->content->position = start + offset;
  KeepContentInView();
  co_await NextFrame();
}

}  // namespace game
