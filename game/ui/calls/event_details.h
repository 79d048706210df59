#pragma once

#include <functional>

#include "game/data/goals/custom_event.h"

namespace game {

// Shows a hosted event at a glance. Lower rooms that have such a view in their scenes know it by this.
class IEventDetailsView {
 public:
  virtual void SetDetails(const CustomEventDataWrapper& event) = 0;
  virtual void SetTimerRanOutCallback(std::function<void()> callback) = 0;

 protected:
  virtual ~IEventDetailsView() = default;
};

}  // namespace game
