#pragma once

#include <utility>

#include "engine/input/input.h"
#include "engine/input/screen.h"

// The one finger that rides: it holds the throttle, or it doesn't.
class RidingFinger {
 public:
  explicit RidingFinger(int id = 1) : id_(id) {}

  bool Holds() const { return holds_; }
  void Hold(bool hold) {
    using engine::TouchPhase;
    if (hold != std::exchange(holds_, hold))
      engine::Input::InjectTouch(id_, hold ? TouchPhase::Began : TouchPhase::Ended,
                                 engine::Screen::Size() * 0.4f);
  }

 private:
  int id_;
  bool holds_ = false;
};
