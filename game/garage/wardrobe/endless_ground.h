#pragma once

#include <cmath>

#include "engine/core/object.h"

namespace game {

// Ground with a pattern that repeats: it comes along with whoever rides on it, in whole steps of the pattern,
// so that it seems to lie still and never ends.
class EndlessGround : public engine::Component {
 public:
  FIELDS(EndlessGround, follows, step)
  Ref<Object> follows;
  float step = 12;  // metres

  void OnLateFrame() override {
    if (!follows) return;
    engine::Vec3 place = object().Position();
    place.z = std::floor(follows->Position().z / step) * step;
    object().SetPosition(place);
  }
};

}  // namespace game
