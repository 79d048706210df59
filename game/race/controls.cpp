#include "game/race/controls.h"

#include <limits>

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/ui/ui.h"
#include "game/race/race_setup.h"

namespace game {

COMPONENT(Controls);

float Controls::TimeSinceLastTouchUp() {
  if (!instance_ || instance_->lastTouchUpTimestamp_ < 0) return std::numeric_limits<float>::infinity();
  return static_cast<float>(Time::unscaledNow - instance_->lastTouchUpTimestamp_);
}

bool Controls::IsPositionOnUIElement(Vec2 pointerPosition) { return Ui::IsOverUi(pointerPosition); }

// Of the youngest touch that says something new. A finger that rests says nothing while it rides, but one
// that came down on a curtain rides as soon as the curtain is gone.
Controls::TouchState Controls::GetTouchState(Vec2& point) const {
  auto isFree = [](Vec2 at) {
    return at.y <= Screen::Height() * (1 - BOTTOM_DEAD_AREA) && !IsPositionOnUIElement(at);
  };
  const std::vector<Touch>& touches = Input::Touches();
  for (auto touch = touches.rbegin(); touch != touches.rend(); ++touch) {
    point = touch->position;
    if (touch->phase == TouchPhase::Stationary && (controlDown_ || !isFree(point))) continue;
    if (!touch->IsDown()) return TouchState::Ended;
    return controlDown_ || isFree(point) ? TouchState::Began : TouchState::Undefined;
  }
  return TouchState::Undefined;
}

void Controls::UpdateControls() {
  if (lastFrame_ == Time::frame || !GameSessionSetup::AllLoaded()) return;
  lastFrame_ = Time::frame;
  Vec2 point;
  TouchState state = GetTouchState(point);
  bool down = state == TouchState::Began;
  if (state == TouchState::Undefined || down == controlDown_) return;
  controlDown_ = down;
  if (!down) lastTouchUpTimestamp_ = Time::unscaledNow;
  listeners_.Tell([down, point](IControlListener& listener) {
    down ? listener.OnTouchDown(point) : listener.OnTouchUp(point);
  });
}

}  // namespace game
