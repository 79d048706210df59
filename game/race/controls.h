#pragma once

#include "engine/core/component.h"
#include "engine/core/listeners.h"
#include "engine/core/only.h"
#include "game/frame_order.h"

namespace game {

// Hears when the finger goes down and up on the race. Points are window pixels, y up.
class IControlListener {
 public:
  virtual void OnTouchDown(Vec2 point) = 0;
  virtual void OnTouchUp(Vec2 point) = 0;

 protected:
  virtual ~IControlListener() = default;
};

// The one control of a race: the screen is held or not. Touches that begin on buttons don't count.
class Controls : public Only<Controls> {
 public:
  FIELDS(Controls)
  enum class TouchState { Undefined, Began, Ended };  // no news, a finger is down, one was lifted
  // Share of the screen where touches don't count. It lies at the top, where notifications come from.
  static constexpr float BOTTOM_DEAD_AREA = 0.02f;

  static bool ControlDown() { return !covered && instance_ && instance_->controlDown_; }
  static inline bool covered = false;   // by a panel: fingers are meant for it, not for the bike
  static float TimeSinceLastTouchUp();  // real seconds; infinite before the first one
  static void RegisterListener(IControlListener& listener) { listeners_.Add(&listener); }
  static void UnregisterListener(IControlListener& listener) { listeners_.Remove(&listener); }
  static bool IsPositionOnUIElement(Vec2 pointerPosition);

  // Read before the frame's first physics step, so that a touch acts at once.
  void OnPhysicsStep() override { UpdateControls(); }
  void OnFrame() override { UpdateControls(); }
  static constexpr int kOrder = FrameOrder::Finger;

 private:
  void UpdateControls();
  TouchState GetTouchState(Vec2& point) const;

  static inline Listeners<IControlListener> listeners_;
  bool controlDown_ = false;
  int64_t lastFrame_ = -1;
  double lastTouchUpTimestamp_ = -1;
};

}  // namespace game
