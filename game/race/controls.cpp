#include "game/race/controls.h"

#include <algorithm>
#include <limits>

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/ui/ui.h"
#include "game/race/race_setup.h"

namespace game {

COMPONENT(Controls);

namespace {

constexpr float kDeadEdge = 0.02f;  // share of the screen at its top, where notifications come from

// The youngest touch that says something new. A finger that rests says nothing while it rides, but one that
// came down on a curtain rides as soon as the curtain is gone.
const Touch* LatestNews(bool riding) {
  const std::vector<Touch>& touches = Input::Touches();
  for (auto touch = touches.rbegin(); touch != touches.rend(); ++touch)
    if (!riding || touch->phase != TouchPhase::Stationary) return &*touch;
  return nullptr;
}

}  // namespace

void Controls::OnCreated() {
  if (!instance_) instance_ = this;
}

float Controls::TimeSinceLastTouchUp() {
  if (!instance_ || instance_->lastTouchUp_ < 0) return std::numeric_limits<float>::infinity();
  return static_cast<float>(Time::unscaledNow - instance_->lastTouchUp_);
}

void Controls::RegisterListener(IControlListener& listener) {
  UnregisterListener(listener);
  listeners_.push_back(&listener);
}

void Controls::UnregisterListener(IControlListener& listener) { std::erase(listeners_, &listener); }

void Controls::Update() {
  if (lastFrame_ == Time::frame || !GameSessionSetup::AllLoaded()) return;
  lastFrame_ = Time::frame;
  const Touch* touch = LatestNews(controlDown_);
  if (!touch) return;
  bool down = touch->IsDown();
  Vec2 point = touch->position;
  if (down && !controlDown_ && (point.y > Screen::Height() * (1 - kDeadEdge) || Ui::IsOverUi(point))) return;
  if (down == controlDown_) return;
  controlDown_ = down;
  if (!down) lastTouchUp_ = Time::unscaledNow;
  std::vector<IControlListener*> listeners = listeners_;  // they may leave while they are called
  for (IControlListener* listener : listeners) {
    if (std::find(listeners_.begin(), listeners_.end(), listener) == listeners_.end()) continue;
    down ? listener->OnTouchDown(point) : listener->OnTouchUp(point);
  }
}

}  // namespace game
