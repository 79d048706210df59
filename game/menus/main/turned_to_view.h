#pragma once

#include "engine/render/camera.h"

namespace game {

// Keeps its object turned to the player who turns the view, so that what stands around a station's middle
// stays between the two.
class TurnedToView : public engine::Component {
 public:
  FIELDS(TurnedToView)
  static constexpr int kOrder = 100;  // after the camera
  void OnLateFrame() override;

 private:
  float yaw_ = -1000;  // degrees; none yet
};

}  // namespace game
