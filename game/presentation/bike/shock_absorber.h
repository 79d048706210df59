#pragma once

#include "engine/core/object.h"

namespace game {

// On shocks that stand outside a bike's frame: turns and shortens them, so that their feet stay on the swing
// arm.
class ShockAbsorber : public Component {
 public:
  FIELDS(ShockAbsorber, top, foot)
  Vec3 top, foot;  // the eyes' places in the part, one below the other, with the spring extended

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  Ref<Object> swingArm_;
  Quat swung_;  // as it was last seen
};

}  // namespace game
