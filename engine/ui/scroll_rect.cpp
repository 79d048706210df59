/*
 * Moves content inside a view by finger, wheel and glide, and brings it back when it has gone past
 * an edge. These work out a wanted position with the help of Overshoot and leave it to
 * MoveContent, which holds locked axes still and raises `moved` only on a change. While a finger
 * drags, OnLateFrame only measures the speed; afterwards it glides on with it or returns to the
 * edge.
 */
#include "engine/ui/scroll_rect.h"

#include <cmath>

#include "engine/core/time.h"
#include "engine/math/numbers.h"

namespace engine {

COMPONENT(ScrollRect);

namespace {

constexpr float kWheelStep = 60;

// The further the content is pulled over its edge, the harder it follows.
float Rubber(float over, float view) {
  if (view <= 0) return 0;
  // Pulled 400 over a view of 400, the content follows by 400 * (1 - 1 / 1.55), about 142.
  return (1 - 1 / (std::abs(over) * 0.55f / view + 1)) * view * (over < 0 ? -1.0f : 1.0f);
}

}  // namespace

UiRect& ScrollRect::View() const { return viewport ? *viewport : UiRect::Of(object()); }

Vec2 ScrollRect::Overshoot(Vec2 movement) const {
  if (!content || movementType == ScrollMovement::Unrestricted) return {};
  Rect inside = content->InParent();
  Vec2 view = View().Size();
  Vec2 low = Vec2{inside.x, inside.y} + movement, high = low + inside.Size();
  Vec2 back;
  // Content smaller than the view rests at the left, and by the next lines at the top: from -10 to
  // 50 in a view of 100, min(50, 10) takes it to 0.
  if (horizontal) back.x = low.x > 0 ? -low.x : high.x < view.x ? std::min(view.x - high.x, -low.x) : 0;
  if (vertical)
    back.y = high.y < view.y ? view.y - high.y : low.y > 0 ? std::max(-low.y, view.y - high.y) : 0;
  if (std::abs(back.x) < 0.01f) back.x = 0;
  if (std::abs(back.y) < 0.01f) back.y = 0;
  return back;
}

void ScrollRect::MoveContent(Vec2 position) {
  if (!horizontal) position.x = content->position.x;
  if (!vertical) position.y = content->position.y;
  if (position == content->position) return;
  content->position = position;
  moved();
}

void ScrollRect::ShiftContent(Vec2 way) {
  // A drag counts from dragStart and the speed from lastPosition_: if only the content moved, the
  // next drag would undo the shift.
  content->position += way;
  dragStart += way;
  lastPosition_ += way;
}

Vec2 ScrollRect::NormalizedPosition() const {
  if (!content) return {0, 1};
  Rect inside = content->InParent();
  Vec2 hidden = inside.Size() - View().Size();
  return {hidden.x > 0.01f ? -inside.x / hidden.x : 0, hidden.y > 0.01f ? -inside.y / hidden.y : 1};
}

void ScrollRect::SetNormalizedPosition(Vec2 wanted) {
  if (!content) return;
  Rect inside = content->InParent();
  Vec2 hidden = inside.Size() - View().Size();
  Vec2 position = content->position;
  // Only the difference to the present edge is added, so it doesn't matter which point of the
  // content its position means.
  if (hidden.x > 0.01f) position.x += -wanted.x * hidden.x - inside.x;
  if (hidden.y > 0.01f) position.y += -wanted.y * hidden.y - inside.y;
  velocity = {};
  MoveContent(position);
  lastPosition_ = content->position;
}

void ScrollRect::OnBeginDrag(PointerEvent& event) {
  if (!content) return;
  dragging_ = true;
  velocity = {};
  fingerStart_ = View().FromScreen(event.position);
  dragStart = lastPosition_ = content->position;
}

void ScrollRect::OnDrag(PointerEvent& event) {
  if (!dragging_ || !content) return;
  Vec2 position = dragStart + View().FromScreen(event.position) - fingerStart_;
  Vec2 back = Overshoot(position - content->position), view = View().Size();
  // First back to the edge, then out again by the damped part: `back` points inwards, so
  // subtracting goes outwards.
  position += back;
  if (movementType == ScrollMovement::Elastic) {
    if (back.x != 0) position.x -= Rubber(back.x, view.x);
    if (back.y != 0) position.y -= Rubber(back.y, view.y);
  }
  MoveContent(position);
}

void ScrollRect::OnEndDrag(PointerEvent&) { dragging_ = false; }

void ScrollRect::OnScroll(float notches) {
  if (!content) return;
  Vec2 movement = vertical ? Vec2{0, -notches * kWheelStep} : Vec2{notches * kWheelStep, 0};
  if (movementType != ScrollMovement::Unrestricted) movement += Overshoot(movement);
  MoveContent(content->position + movement);
}

void ScrollRect::OnLateFrame() {
  float dt = Time::unscaledDelta;
  if (!content || dt <= 0) return;
  Vec2 position = content->position;
  if (dragging_) {
    if (inertia) {
      Vec2 now = (position - lastPosition_) / dt;
      // At 60 frames a second this takes a sixth of the difference, so one last jerk doesn't
      // decide the glide.
      velocity = Lerp(velocity, now, dt * 10);
    }
    lastPosition_ = position;
    return;
  }
  Vec2 back = Overshoot();
  auto glide = [&](float& at, float& speed, float offset) {
    if (offset != 0 && movementType == ScrollMovement::Elastic) {
      at = SmoothDamp(at, at + offset, speed, elasticity, dt);
      if (std::abs(speed) < 1) speed = 0;
    } else if (offset != 0) {
      at += offset;
      speed = 0;
    } else if (inertia) {
      // The power makes the loss independent of the frame rate: two halves of a second leave as
      // much as a whole one.
      speed *= std::pow(decelerationRate, dt);
      if (std::abs(speed) < 1) speed = 0;
      at += speed * dt;
    } else {
      speed = 0;
    }
  };
  if (back != Vec2{} || velocity != Vec2{}) {
    glide(position.x, velocity.x, back.x);
    glide(position.y, velocity.y, back.y);
    MoveContent(position);
  }
  lastPosition_ = position;
}

}  // namespace engine
