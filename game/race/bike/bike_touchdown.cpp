#include <array>

#include "game/race/bike/bike.h"
#include "game/race/bike/physics_helpers.h"

// A landing wheel travels further in one step than it is thick. Left alone it sinks into the road, is pushed
// out again, and its hinge flings the frame after it: the bike bounces like a ball. So the blow is dealt a
// step early, just hard enough that the wheel arrives on the surface. A wheel that rolls is left alone.
namespace game {
namespace {

constexpr float kGive = 0.02f;  // metres that a tire may sink in
constexpr int kRounds = 4;      // a blow on one wheel moves the other too

// A wheel and the road where it will be after this step.
struct Approach {
  Vec3 arm;  // from the centre of the whole bike
  Vec3 normal;
  float excess = -1e9f;  // m/s too fast into the road
};

float Turning(Vec3 arm, Vec3 push) { return arm.x * push.y - arm.y * push.x; }
Vec3 Swing(Vec3 arm, float spin) { return {-arm.y * spin, arm.x * spin, 0}; }

Approach LookAhead(const BikeWheel& wheel, Vec3 center) {
  constexpr float kReach = 1.5f;  // metres above and below the hub
  Approach approach{wheel.object().Position() - center};
  if (!wheel.airborne) return approach;
  Vec3 velocity = wheel.Body().Velocity();
  Vec3 next = wheel.object().Position() + velocity * Time::fixedStep, ground;
  if (!PhysicsHelpers::Hit(next + Vec3{0, kReach, 0}, -Vec3::Up(), 2 * kReach, ground, approach.normal))
    return approach;
  float depth = wheel.Radius() - kGive - Dot(next - ground, approach.normal);
  approach.excess = std::min(depth / Time::fixedStep, -Dot(velocity, approach.normal));
  return approach;
}

}  // namespace

// Once the wheels have stopped the fall, the velocity tells only of the slope. So it is noted before.
void Bike::NoteImpactSpeed() {
  constexpr float kClear = 0.3f;  // metres; whoever is this high again has only grazed the road
  if (!Airborne() || (Altitude() > kClear && bikeBody->Velocity().y > 0)) touchingDown_ = false;
  if (!Airborne() || touchingDown_) return;
  Vec3 roadNormal{-mapForward_.y, mapForward_.x, 0};
  impactSpeed_ = std::max(-Dot(bikeBody->Velocity(), roadNormal), 0.0f);
}

void Bike::SoftenTouchdown() {
  NoteImpactSpeed();
  if (bikeBody->isKinematic || (!frontWheel->airborne && !rearWheel->airborne)) return;
  std::array bodies{bikeBody.Get(), &frontWheel->Body(), &rearWheel->Body()};
  float mass = 0, inertia = bikeBody->inertia.z;
  Vec3 center;
  for (RigidBody* body : bodies) {
    mass += body->mass;
    center += body->WorldCenterOfMass() * body->mass;
  }
  center = center / mass;
  for (RigidBody* body : bodies) inertia += body->mass * (body->WorldCenterOfMass() - center).LengthSquared();

  const std::array wheels{LookAhead(*frontWheel, center), LookAhead(*rearWheel, center)};
  if (wheels[0].excess <= 0 && wheels[1].excess <= 0) return;
  touchingDown_ = true;
  Vec3 push;
  float spin = 0;
  for (int round = 0; round < kRounds; ++round)
    for (const Approach& wheel : wheels) {
      float left = wheel.excess - Dot(push + Swing(wheel.arm, spin), wheel.normal);
      if (left <= 0) continue;
      float lever = Turning(wheel.arm, wheel.normal);
      float blow = left / (1 / mass + lever * lever / inertia);
      push += wheel.normal * (blow / mass);
      spin += lever * blow / inertia;
    }
  for (RigidBody* body : bodies)
    body->SetVelocity(body->Velocity() + push + Swing(body->WorldCenterOfMass() - center, spin));
  bikeBody->SetAngularVelocity(bikeBody->AngularVelocity() + Vec3{0, 0, spin});
}

}  // namespace game
