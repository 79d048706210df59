#pragma once

#include "engine/core/object.h"

namespace game {
using namespace engine;

class BikeVisualization;

// Makes the visible bike sit on the ground that players see: probes it under each wheel, works the
// suspension, lifts the bike where a wheel would sink in, and spins the wheels. Without a race around it (in
// menus) it only settles.
class Chassis : public Component {
 public:
  FIELDS(Chassis, bike, frontWheelRadius, rearWheelRadius, frontTravel, rearTravel, suspensionDamping,
         axleDamping, customCollisionLayer)
  Ref<Object> bike;  // the skeleton, with FrontPivot, SwingArm, FrontAxle and RearAxle somewhere below
  float frontWheelRadius = 0.3f, rearWheelRadius = 0.3f;
  float frontTravel = 0.3f, rearTravel = 0.3f;  // metres
  float suspensionDamping = 0.2f;  // share of the gap that stays open each frame when a spring extends
  float axleDamping = 0.07f;       // share of the spin lost each frame
  std::string customCollisionLayer;

  void SetVisualization(BikeVisualization* visualization) { visualization_ = visualization; }
  float FrontWheelAltitude() const { return -front_.depth; }
  float RearWheelAltitude() const { return -rear_.depth; }
  Vec3 FrontWheelGroundContactPoint() const { return front_.contact; }
  Vec3 RearWheelGroundContactPoint() const { return rear_.contact; }
  Vec3 FrontWheelNormal() const { return front_.normal; }  // of the ground
  Vec3 RearWheelNormal() const { return rear_.normal; }
  Vec3 TotalDisplacement() const { return totalDisplacement_; }

  void OnStarted() override;
  void OnLateFrame() override;

 private:
  struct Wheel {
    Ref<Object> axle, pivot;
    Vec3 contact, normal{0, 1, 0};
    float depth = 0;        // how far it reaches into the ground
    float compression = 0;  // of its spring
    bool settled = false;
    float angle = 0, spin = 0;  // degrees, and a frame
  };
  float Probe(Wheel& wheel, Vec3 up, float radius) const;
  void Settle();
  void Compress(Wheel& wheel, float travel);
  void SpinWheels();
  static void Spin(Wheel& wheel, float target, float damping);

  Ref<BikeVisualization> visualization_;
  Ref<Object> target_;  // what is lifted
  Wheel front_, rear_;
  Vec3 frontRest_;
  Quat rearRest_;
  float rearRodLength_ = 0.575f;
  float softTerrainOffset_ = 0, softTerrainSpeed_ = 0;
  Vec3 totalDisplacement_;
};

}  // namespace game
