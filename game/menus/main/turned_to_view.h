#pragma once

#include "engine/render/camera.h"
#include "game/frame_order.h"

namespace game {

// Keeps its object turned to the player who turns the view, so that what stands around a station's middle
// stays between the two.
class TurnedToView : public engine::Component {
 public:
  FIELDS(TurnedToView)
  static constexpr int kOrder = FrameOrder::Signs;
  void OnLateFrame() override;

 private:
  float yaw_ = -1000;  // degrees; none yet
};

}  // namespace game
