#pragma once

#include "engine/animation/animator.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/weather/studio_lights.h"

namespace game {

// The 3D scene in which a page shows a bike: "garage/studio". Its lights stand on the same object.
class BikeStage : public engine::Component {
 public:
  FIELDS(BikeStage, avatarSet, dropAnimator)
  Ref<AvatarSet> avatarSet;
  Ref<Animator> dropAnimator;  // triggers "Drop" and "Spin"

  // Nothing is drawn while it is off.
  void SwitchOn();
  void SwitchOff();
};

}  // namespace game
