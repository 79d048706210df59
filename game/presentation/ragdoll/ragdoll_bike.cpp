#include "game/presentation/ragdoll/ragdoll_bike.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/physics/physics.h"
#include "game/foundation/algorithms.h"

namespace game {

COMPONENT(RagdollBike);

namespace {

constexpr float kRoll = 0.4f;  // radians for each metre: without a rider it goes over at once

}  // namespace

void RagdollBike::OnCreated() {
  Object* bike = object().Child("Bike");
  if (!bike) return;
  auto& body = bike->Add<RigidBody>();
  body.mass = 20;  // light, so that it tumbles
  body.drag = 0.1f;
  body.angularDrag = 0.5f;
  parts_.bodies.push_back(body);
  // Frame, bars, and a cross for each wheel. All are round, so that there is nothing to stay standing on, and
  // as thin as the parts: a fallen bike lies flat.
  struct Rod {
    Vec3 center;
    int axis;
    float radius, length;
  };
  constexpr Rod rods[] = {{{0, 0.13f, -0.25f}, 2, 0.15f, 1.5f},  {{0, -0.16f, 0.05f}, 2, 0.16f, 0.6f},
                          {{0, 0.56f, 0.24f}, 0, 0.04f, 0.74f},  {{0, -0.32f, 0.73f}, 1, 0.06f, 0.66f},
                          {{0, -0.32f, 0.73f}, 2, 0.06f, 0.66f}, {{0, -0.33f, -0.72f}, 1, 0.07f, 0.64f},
                          {{0, -0.33f, -0.72f}, 2, 0.07f, 0.64f}};
  for (const Rod& rod : rods) {
    auto& capsule = bike->Add<CapsuleCollider>();
    capsule.center = rod.center;
    capsule.direction = rod.axis;
    capsule.radius = rod.radius;
    capsule.height = rod.length;
    parts_.colliders.push_back(capsule);
  }
  Sleep();
}

Object* RagdollBike::BikeBodyTransform() const {
  return parts_.bodies.empty() || !parts_.bodies.front() ? nullptr : &parts_.bodies.front()->object();
}

Vec3 RagdollBike::PositionWorld() {
  Object* body = BikeBodyTransform();
  return body ? body->Position() : Vec3{};
}

void RagdollBike::Launch(Vec3 bikeVelocity) {
  Object* bike = BikeBodyTransform();
  if (!bike) return;
  float speed = bikeVelocity.Length();
  parts_.Wake(bike->Forward() * speed);
  if (speed * speed <= 0.01f) return;
  bike->SetPosition(bike->Position() + Vec3{0, Physics::kContactOffset, 0});
  // Kicks in place of forces: the same change of speed however long a step is.
  RigidBody& body = *parts_.bodies.front();
  float kick = speed * relativeLaunchForce * 5 / Time::fixedStep;
  body.AddForce(Algorithms::RandomizeVectorDirection(bike->Forward(), 15) * kick);
  Vec3 side = bike->Right() * (Random::Value() < 0.5f ? 1.0f : -1.0f);
  body.AddTorque(Algorithms::RandomizeVectorDirection(side, 45) * kick);
  body.SetAngularVelocity(Cross(side, bike->Up()) * (speed * kRoll));
}

}  // namespace game
