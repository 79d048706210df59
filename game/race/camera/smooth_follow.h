#pragma once

#include "engine/core/object.h"

namespace game {

// Lets its object trail another one, along each axis at its own pace. No scene has such an object so far.
class SmoothFollow : public Component {
 public:
  FIELDS(SmoothFollow, target, smooth, offset)
  Ref<Object> target;
  Vec3 smooth{0.01f, 0.2f, 0.2f};  // seconds
  Vec3 offset{0, 1, 0};            // added in every frame: the object rests where the pull balances it

  void OnFrame() override;

 private:
  Vec3 velocity_;
  float angularVelocity_ = 0;
};

}  // namespace game
