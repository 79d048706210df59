/*
 * Corrects the bike's height and wheels late in each frame, after OnStarted has stored the rest
 * poses. First the bike sinks on soft ground, then both wheels are probed and the bike is lifted
 * until neither wheel is deeper than its travel. The depths left over drive the suspension, and
 * the ride's speed drives the wheel spin. The order matters: the suspension must see the depths of
 * the final height, not those before the lift.
 */
#include "game/presentation/bike/chassis.h"

#include "engine/core/frame_pace.h"
#include "engine/core/layers.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/physics/physics.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/race/track/track_root.h"

namespace game {

COMPONENT(Chassis);

namespace {

// Lifting the bike for one wheel also changes the other's depth, so both are probed again until
// neither moves it, at most this many times.
constexpr int kMostLifts = 5;
constexpr float kFreeSpin = 4200;  // degrees a second, of a driven wheel in the air

bool Paused() { return Time::scale < 0.01f; }

}  // namespace

void Chassis::SuspensionState::Tick(float penetration, float damping) {
  if (Paused()) return;
  float gap = penetration - currentPenetration;
  if (initialized && std::abs(gap) < 0.005f) return;
  // Compression is taken over whole, extension only in part. With a damping of 0.2, a spring going
  // from 0.2 to 0.1 stands at 0.12 after a sixtieth of a second.
  currentPenetration += !initialized || gap > 0 ? gap : gap * FramePace::Eased(Clamp01(1 - damping));
  initialized = true;
}

void Chassis::AxleState::Tick(float targetAngularSpeed, float damping) {
  if (Paused()) return;
  angleSpeed =
      targetAngularSpeed == 0 ? angleSpeed * (1 - FramePace::Eased(Clamp01(damping))) : targetAngularSpeed;
  angle += angleSpeed * Time::delta;
  // Wraps into 0 to 360 for backward spin too: -30 becomes 330.
  angle -= 360 * std::floor(angle / 360);
}

void Chassis::SetVisualization(BikeVisualization* visualization) { visualization_ = visualization; }

void Chassis::OnStarted() {
  // SetVisualization has to come before this, or the chassis moves its own object instead of the
  // whole bike.
  motionTarget_ = visualization_ ? visualization_->object() : object();
  layerMaskCollision_ = Layers::Mask(customCollisionLayer.empty() ? "RoadWorldSpace" : customCollisionLayer);
  frontDefaultPose_ = frontPivot->LocalPosition();
  rearDefaultPose_ = rearPivot->LocalRotation();
  rearRodLength_ = rearPivot->ToLocal(swingArmEnd->Position()).Length();
}

std::optional<float> Chassis::GetWheelPenetration(const Object& wheelCenter, Vec3 wheelUp, float wheelRadius,
                                                  float previousPenetration, Vec3& contactPoint,
                                                  Vec3& normal) const {
  Vec3 center = wheelCenter.Position();
  RaycastHit hit;
  if (!Physics::Raycast(center + wheelUp, -wheelUp, Physics::kUnlimited, layerMaskCollision_, &hit)) {
    contactPoint = center - Vec3{0, wheelRadius, 0};
    normal = Vec3::Up();
    return std::nullopt;
  }
  contactPoint = hit.point;
  normal = hit.normal;
  // The ray starts 1 above the wheel's centre, hence the + 1, which needs a wheelUp of length 1.
  // With a radius of 0.3 and ground 0.2 below the centre, the distance is 1.2 and the depth 1 -
  // 1.2 + 0.3 = 0.1. The spring has already raised the wheel by previousPenetration, so that is
  // added back.
  return std::max(previousPenetration, 0.0f) + 1 - hit.distance + wheelRadius;
}

void Chassis::OnLateFrame() {
  Vec3 before = motionTarget_->Position();
  SinkIntoSoftTerrain();
  for (int pass = 0; pass < kMostLifts; ++pass) {
    bool moved = Settle(front_, *frontWheelAxle, frontPivot->Up(), frontWheelRadius, frontTravel);
    moved |= Settle(rear_, *rearWheelAxle, rearPivot->Up(), rearWheelRadius, rearTravel);
    if (!moved) break;
  }
  // Takes the deliberate sinking out of the depths, or it would compress the springs: 0.25 deep
  // with an offset of 0.2 leaves 0.05 for the suspension.
  if (softTerrainOffset_ > 0.01f) {
    front_.depth -= softTerrainOffset_;
    rear_.depth -= softTerrainOffset_;
  }
  WorkSuspension();
  if (visualization_) SpinWheels();
  totalDisplacement_ = motionTarget_->Position() - before;
}

void Chassis::SinkIntoSoftTerrain() {
  if (!visualization_ || !TrackRoot::HasTrackRoot()) return;
  bool soft = TrackRoot::GetSoftTerrain(visualization_->LastUpdateData().physicsPosition) > 0.1f;
  if (Time::delta > 0)
    softTerrainOffset_ = SmoothDamp(softTerrainOffset_, soft ? SOFT_TERRAIN_OFFSET : 0, softTerrainSpeed_,
                                    soft ? 0.2f : 0.1f, Time::delta);
  // The whole offset comes off on each call, not just its change, so this counts on the bike
  // having been put back at its ride position before.
  if (softTerrainOffset_ > 0.01f)
    motionTarget_->SetPosition(motionTarget_->Position() - Vec3{0, softTerrainOffset_, 0});
}

// Ghosts look straight down only; others also the way the wheel's spring goes, and take the deeper.
bool Chassis::Settle(Wheel& wheel, const Object& axle, Vec3 up, float radius, float travel) {
  float sprung = wheel.suspension.currentPenetration;
  std::optional<float> depth =
      GetWheelPenetration(axle, Vec3::Up(), radius, sprung, wheel.contact, wheel.normal);
  Vec3 lift = Vec3::Up();
  if (!visualization_ || visualization_->UseFullVisualization()) {
    Vec3 contact, normal;
    // A probe that passes the road by says nothing: a bike laid flat in the air is still in the air.
    if (std::optional<float> along = GetWheelPenetration(axle, up, radius, sprung, contact, normal)) {
      wheel.contact = contact;
      wheel.normal = normal;
      // An empty depth compares below any number, so this probe also wins when the one straight
      // down found nothing.
      if (along >= depth) {
        depth = along;
        lift = up;
      }
    }
  }
  wheel.depth = depth.value_or(0);
  if (wheel.depth <= travel) return false;
  // Only the vertical share of the lift is applied, so the bike never shifts along the road. At a
  // depth of 0.35, a travel of 0.3 and a lift.y of 0.8 it rises 0.04; the next pass deals with the
  // rest.
  motionTarget_->SetPosition(motionTarget_->Position() + Vec3{0, (wheel.depth - travel) * lift.y, 0});
  return true;
}

void Chassis::WorkSuspension() {
  front_.suspension.Tick(std::clamp(front_.depth, 0.0f, frontTravel), suspensionDamping);
  rear_.suspension.Tick(std::clamp(rear_.depth, 0.0f, rearTravel), suspensionDamping);
  frontPivot->SetLocalPosition(frontDefaultPose_ + Vec3{front_.suspension.currentPenetration, 0, 0});
  float compression = rear_.suspension.currentPenetration;
  // Turns the compression into a swing of the rear arm: 0.1 on an arm of 0.5 gives about 11.3
  // degrees.
  float swing = std::abs(compression) > 0.01f ? std::atan2(compression, rearRodLength_) * kDegrees : 0;
  rearPivot->SetLocalRotation(rearDefaultPose_ * Quat::AngleAxis(swing, Vec3::Forward()));
}

void Chassis::SpinWheels() {
  const BikeSnapshot& ride = visualization_->LastUpdateData();
  float speed = ride.linearVelocity.Length(), front = 0, rear = 0;
  if (speed > 1) {
    // Becomes degrees a second once divided by a radius: 10 metres a second on a 0.3 wheel is
    // about 1910. At a speed of 1 or less both targets stay 0 and the wheels run out.
    float rolled = (ride.linearVelocity.x < 0 ? -speed : speed) * kDegrees;
    if (!ride.frontWheelAirborne) front = rolled / frontWheelRadius;
    bool driven = ride.throttleEngaged && !ride.finishLineCrossed;
    if (ride.rearWheelAirborne) {
      rear = kFreeSpin;
    } else if (speed < 5 || ride.linearVelocity.x < 0 || driven) {
      rear = rolled / rearWheelRadius;  // otherwise the brake locks it
    }
  }
  front_.axle.Tick(front, axleDamping);
  rear_.axle.Tick(rear, axleDamping);
  frontWheelAxle->SetLocalRotation(Quat::Euler(front_.axle.angle, 0, 0));
  rearWheelAxle->SetLocalRotation(Quat::Euler(rear_.axle.angle, -90, 0));
}

}  // namespace game
