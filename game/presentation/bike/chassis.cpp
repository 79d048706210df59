#include "game/presentation/bike/chassis.h"

#include "engine/core/layers.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/physics/physics.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/race/track/track_root.h"

namespace game {

COMPONENT(Chassis);

namespace {

constexpr float kSoftTerrainDepth = 0.2f;  // metres

}  // namespace

void Chassis::OnStarted() {
  target_ = visualization_ ? visualization_->object() : object();
  front_.axle = bike->Descendant("FrontAxle");
  front_.pivot = bike->Descendant("FrontPivot");
  rear_.axle = bike->Descendant("RearAxle");
  rear_.pivot = bike->Descendant("SwingArm");
  frontRest_ = front_.pivot->LocalPosition();
  rearRest_ = rear_.pivot->LocalRotation();
  if (Object* end = bike->Descendant("SwingArmEnd")) rearRodLength_ = end->LocalPosition().Length();
}

// How deep the wheel stands in the ground along `up`, measured as if its spring were at rest.
float Chassis::Probe(Wheel& wheel, Vec3 up, float radius) const {
  static const int road = Layers::Find("RoadWorldSpace");
  int layer = customCollisionLayer.empty() ? road : Layers::Find(customCollisionLayer);
  Vec3 center = wheel.axle->Position();
  RaycastHit hit;
  if (!Physics::Raycast(center + up, -up, Physics::kUnlimited, 1u << layer, &hit)) {
    wheel.contact = center - Vec3{0, radius, 0};
    wheel.normal = Vec3::Up();
    return 0;
  }
  wheel.contact = hit.point;
  wheel.normal = hit.normal;
  return std::max(wheel.compression, 0.0f) + 1 - hit.distance + radius;
}

void Chassis::OnLateFrame() {
  if (Time::scale < 0.01f || !front_.axle || !rear_.axle) return;
  Vec3 before = target_->Position();
  Settle();
  Compress(front_, frontTravel);
  Compress(rear_, rearTravel);
  front_.pivot->SetLocalPosition(frontRest_ + Vec3{front_.compression, 0, 0});
  float swing =
      std::abs(rear_.compression) > 0.01f ? std::atan2(rear_.compression, rearRodLength_) * kDegrees : 0;
  rear_.pivot->SetLocalRotation(rearRest_ * Quat::AngleAxis(swing, Vec3::Forward()));
  if (visualization_) SpinWheels();
  totalDisplacement_ = target_->Position() - before;
}

void Chassis::Settle() {
  if (visualization_ && TrackRoot::HasTrackRoot()) {
    bool soft = TrackRoot::GetSoftTerrain(visualization_->LastUpdateData().physicsPosition) > 0.1f;
    softTerrainOffset_ = SmoothDamp(softTerrainOffset_, soft ? kSoftTerrainDepth : 0, softTerrainSpeed_,
                                    soft ? 0.2f : 0.1f, Time::delta);
    if (softTerrainOffset_ > 0.01f)
      target_->SetPosition(target_->Position() - Vec3{0, softTerrainOffset_, 0});
  }
  auto lift = [this](Wheel& wheel, float radius, float travel) {
    wheel.depth = Probe(wheel, Vec3::Up(), radius);
    if (wheel.depth <= travel) return false;
    target_->SetPosition(target_->Position() + Vec3{0, wheel.depth - travel, 0});
    return true;
  };
  for (int pass = 0; pass < 5; ++pass) {
    bool moved = lift(front_, frontWheelRadius, frontTravel);
    moved |= lift(rear_, rearWheelRadius, rearTravel);
    if (!moved) break;
  }
  if (softTerrainOffset_ > 0.01f) {
    front_.depth -= softTerrainOffset_;
    rear_.depth -= softTerrainOffset_;
  }
}

// A spring gives way at once and comes back slowly.
void Chassis::Compress(Wheel& wheel, float travel) {
  float depth = std::clamp(wheel.depth, 0.0f, travel);
  if (!wheel.settled || depth > wheel.compression) {
    if (!wheel.settled || depth - wheel.compression >= 0.005f) wheel.compression = depth;
    wheel.settled = true;
  } else if (wheel.compression - depth >= 0.005f) {
    wheel.compression += (depth - wheel.compression) * Clamp01(1 - suspensionDamping);
  }
}

void Chassis::SpinWheels() {
  const BikeSnapshot& ride = visualization_->LastUpdateData();
  float speed = ride.linearVelocity.Length(), front = 0, rear = 0;
  if (speed > 1) {
    float rolled = Time::delta * (ride.linearVelocity.x < 0 ? -speed : speed) / (2 * kPi) * 360;
    if (!ride.frontWheelAirborne) front = rolled / frontWheelRadius;
    bool driven = ride.throttleEngaged && !ride.finishLineCrossed;
    if (ride.rearWheelAirborne) {
      rear = 70;
    } else if (speed < 5 || ride.linearVelocity.x < 0 || driven) {
      rear = rolled / rearWheelRadius;  // otherwise the brake locks it
    }
  }
  Spin(front_, front, axleDamping);
  Spin(rear_, rear, axleDamping);
  front_.axle->SetLocalRotation(Quat::AngleAxis(front_.angle, Vec3::Right()));
  rear_.axle->SetLocalRotation(Quat::Euler(0, -90, 0) * Quat::AngleAxis(rear_.angle, Vec3::Right()));
}

void Chassis::Spin(Wheel& wheel, float target, float damping) {
  wheel.spin = target == 0 ? wheel.spin * (1 - damping) : target;
  wheel.angle = std::fmod(wheel.angle + wheel.spin, 360.0f);
}

}  // namespace game
