#pragma once

#include "engine/core/component.h"
#include "game/frame_order.h"

namespace game {

// Moves its object beside the track, so that one list of a landscape's sounds fits all its levels.
class TracksideSpot : public engine::Component {
 public:
  FIELDS(TracksideSpot, along, right, height)
  float along = 0;              // 0 at the beginning of the track, 1 at the finish line
  float right = 0, height = 0;  // metres from the middle of the road

  static constexpr int kOrder = FrameOrder::Sounds;
  void OnStarted() override;
};

}  // namespace game
