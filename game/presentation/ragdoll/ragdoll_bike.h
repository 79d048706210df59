#pragma once

#include "engine/core/component.h"
#include "game/presentation/ragdoll/ragdoll_parts.h"
#include "game/race/camera/camera_driver.h"

namespace game {

// A bike that tumbles without its rider. After the player's crash the race camera asks it, and so stays
// where the crash was.
class RagdollBike : public Component, public ICameraDriver {
 public:
  FIELDS(RagdollBike, relativeLaunchForce)
  float relativeLaunchForce = 0.2f;
  Vec3 trackPositionOnCrash;

  void Launch(Vec3 bikeVelocity);
  void Sleep() { parts_.Sleep(); }
  Object* BikeBodyTransform() const;

  void OnCreated() override;

  Vec3 PositionTrack() override { return trackPositionOnCrash; }
  Vec3 PositionWorld() override;

 private:
  RagdollParts parts_;
};

}  // namespace game
