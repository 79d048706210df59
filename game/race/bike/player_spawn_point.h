#pragma once

#include "engine/core/object.h"
#include "engine/core/only.h"

namespace game {

// Marks where bikes start. It stands in the world that players see, somewhere near the track.
class PlayerSpawnPoint : public Only<PlayerSpawnPoint> {
 public:
  FIELDS(PlayerSpawnPoint, proxy)
  Ref<Object> proxy;  // shows the place in editors

  static Object* SpawnPointTransform() { return instance_ ? &instance_->object() : nullptr; }
  // Where a bike stands that starts at `spawn`: in track space, 5 cm below the road. Without one it is the
  // origin.
  static Vec3 StartPositionFor(const Object* spawn);

  void OnCreated() override;
};

}  // namespace game
