#pragma once

#include <optional>

#include "engine/core/object.h"

namespace game {

class BikeVisualization;

// Makes the visible bike sit on the ground that players see: probes it under each wheel, works the
// suspension, lifts the bike where a wheel would sink in, and spins the wheels. Without a race around it (in
// menus) it only settles.
class Chassis : public Component {
 public:
  static constexpr float SOFT_TERRAIN_OFFSET = 0.2f;  // metres that a bike sinks into sand and mud

  // A spring gives way at once and comes back slowly.
  struct SuspensionState {
    bool initialized = false;
    float currentPenetration = 0;  // metres
    void Tick(float penetration, float damping);
  };
  // A wheel that nothing drives runs out.
  struct AxleState {
    float angle = 0, angleSpeed = 0;  // degrees, and degrees a second
    void Tick(float targetAngularSpeed, float damping);
  };

  FIELDS(Chassis, frontWheelAxle, rearWheelAxle, frontPivot, rearPivot, swingArmEnd, frontWheelRadius,
         rearWheelRadius, frontTravel, rearTravel, suspensionDamping, axleDamping, customCollisionLayer)
  Ref<Object> frontWheelAxle, rearWheelAxle;
  Ref<Object> frontPivot;  // slides along its parent's x axis
  Ref<Object> rearPivot;   // swings about its z axis
  Ref<Object> swingArmEnd;
  float frontWheelRadius = 0.3f, rearWheelRadius = 0.3f;
  float frontTravel = 0.3f, rearTravel = 0.3f;  // metres
  // In each sixtieth of a second, the share of the gap that stays open when a spring extends, and the share
  // of its spin that a wheel loses.
  float suspensionDamping = 0.2f, axleDamping = 0.07f;
  std::string customCollisionLayer;  // empty: the road

  void SetVisualization(BikeVisualization* visualization);
  float FrontWheelAltitude() const { return -front_.depth; }
  float RearWheelAltitude() const { return -rear_.depth; }
  Vec3 FrontWheelGroundContactPoint() const { return front_.contact; }
  Vec3 RearWheelGroundContactPoint() const { return rear_.contact; }
  Vec3 FrontWheelGroundNormal() const { return front_.normal; }
  Vec3 RearWheelGroundNormal() const { return rear_.normal; }
  Vec3 TotalDisplacement() const { return totalDisplacement_; }  // only tests call it
  // How deep a wheel stands in the ground along `wheelUp`, as if its spring were at rest; negative above it.
  // Nothing where there is no ground.
  std::optional<float> GetWheelPenetration(const Object& wheelCenter, Vec3 wheelUp, float wheelRadius,
                                           float previousPenetration, Vec3& contactPoint, Vec3& normal) const;

  void OnStarted() override;
  void OnLateFrame() override;

 private:
  struct Wheel {
    Vec3 contact, normal{0, 1, 0};
    float depth = 0;  // how far it reaches into the ground
    SuspensionState suspension;
    AxleState axle;
  };
  void SinkIntoSoftTerrain();
  bool Settle(Wheel& wheel, const Object& axle, Vec3 up, float radius, float travel);  // true: had to lift
  void WorkSuspension();
  void SpinWheels();

  Ref<BikeVisualization> visualization_;
  Ref<Object> motionTarget_;  // what is lifted
  uint32_t layerMaskCollision_ = 0;
  Wheel front_, rear_;
  Vec3 frontDefaultPose_;
  Quat rearDefaultPose_;
  float rearRodLength_ = 0;
  float softTerrainOffset_ = 0, softTerrainSpeed_ = 0;
  Vec3 totalDisplacement_;
};

}  // namespace game
