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

  bool Enabled() const override { return true; }
  Vec3 PositionTrack() override { return trackPositionOnCrash; }
  Vec3 PositionWorld() override;
  Vec3 VelocityTrack() const override { return {}; }
  bool Airborne() const override { return false; }
  float AirTime() const override { return 0; }
  float Altitude() const override { return 0; }
  int CurrentCornerDirection() const override { return 0; }
  bool InScrub() const override { return false; }
  bool InTrick() const override { return false; }
  Object* HeadTransform() const override { return nullptr; }
  void SetRiderVisible(bool) override {}

 private:
  RagdollParts parts_;
};

}  // namespace game
