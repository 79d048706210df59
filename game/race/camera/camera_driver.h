#pragma once

#include "engine/core/object.h"

namespace game {

class Bike;

// Marks the rider's head: the helmet camera looks out from there.
class FirstPersonHeadProxy : public Component {
 public:
  FIELDS(FirstPersonHeadProxy)
};

// What the race camera follows. Unless it says otherwise, it stands on the ground and has no rider.
class ICameraDriver {
 public:
  virtual bool Enabled() const { return true; }
  virtual Vec3 PositionTrack() = 0;
  virtual Vec3 PositionWorld() = 0;
  virtual Vec3 VelocityTrack() const { return {}; }
  virtual Vec3 VelocityWorld() const { return {}; }  // no view asks for it
  virtual bool Airborne() const { return false; }
  virtual float AirTime() const { return 0; }
  virtual float Altitude() const { return 0; }
  virtual int CurrentCornerDirection() const { return 0; }  // +1 right, -1 left
  virtual bool InScrub() const { return false; }
  virtual bool InTrick() const { return false; }
  virtual Object* HeadTransform() const { return nullptr; }
  virtual void SetRiderVisible(bool /*visible*/) {}

 protected:
  virtual ~ICameraDriver() = default;
};

// Lets the camera follow the player's bike. After a crash it goes on looking at the place where it happened.
class BikeCameraDriver : public Component, public ICameraDriver {
 public:
  FIELDS(BikeCameraDriver)
  void OnCreated() override;

  bool Enabled() const override;
  Vec3 PositionTrack() override;
  Vec3 PositionWorld() override;
  Vec3 VelocityTrack() const override;
  bool Airborne() const override;
  float AirTime() const override;
  float Altitude() const override;
  int CurrentCornerDirection() const override;
  bool InScrub() const override;
  bool InTrick() const override;
  Object* HeadTransform() const override;
  void SetRiderVisible(bool visible) override;

 private:
  Ref<Bike> bike_;
  mutable Ref<FirstPersonHeadProxy> head_;
  bool deathPointSet_ = false, riderVisible_ = true;
  Vec3 deathPositionTrack_, deathPositionWorld_;
};

}  // namespace game
