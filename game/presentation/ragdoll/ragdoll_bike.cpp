#include "game/presentation/ragdoll/ragdoll_bike.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "game/foundation/algorithms.h"

namespace game {

COMPONENT(RagdollBike);

void RagdollBike::OnCreated() {
  Object* bike = object().Child("Bike");
  if (!bike) return;
  auto& body = bike->Add<RigidBody>();
  body.mass = 20;  // light, so that it tumbles
  body.drag = 0.1f;
  body.angularDrag = 0.5f;
  rigidbodies_.push_back(body);
  // Frame, bars and two wheels, as thin as they are: a fallen bike lies flat.
  constexpr std::pair<Vec3, Vec3> boxes[] = {{{0, 0.02f, -0.1f}, {0.30f, 0.50f, 1.1f}},
                                             {{0, 0.52f, 0.24f}, {0.78f, 0.10f, 0.10f}},
                                             {{0, -0.32f, 0.73f}, {0.10f, 0.62f, 0.62f}},
                                             {{0, -0.33f, -0.72f}, {0.12f, 0.62f, 0.62f}}};
  for (auto [center, size] : boxes) {
    auto& box = bike->Add<BoxCollider>();
    box.center = center;
    box.size = size;
    colliders_.push_back(box);
  }
  Sleep();
}

Object* RagdollBike::BikeBodyTransform() const {
  return rigidbodies_.empty() || !rigidbodies_.front() ? nullptr : &rigidbodies_.front()->object();
}

Vec3 RagdollBike::PositionWorld() {
  Object* body = BikeBodyTransform();
  return body ? body->Position() : Vec3{};
}

void RagdollBike::Launch(Vec3 bikeVelocity) {
  float speed = bikeVelocity.Length();
  for (const Ref<Collider>& collider : colliders_) collider->SetEnabled(true);
  for (const Ref<RigidBody>& body : rigidbodies_) {
    Object& bike = body->object();
    body->SetKinematic(false);
    body->SetContinuous(true);
    body->SetVelocity(bike.Forward() * speed);
    body->SetAngularVelocity({});
    if (speed * speed <= 0.01f) continue;
    bike.SetPosition(bike.Position() + Vec3{0, Physics::kContactOffset, 0});
    // Kicks in place of forces: the same change of speed however long a step is.
    float kick = speed * relativeLaunchForce * 5 / Time::fixedStep;
    body->AddForce(Algorithms::RandomizeVectorDirection(bike.Forward(), 15) * kick);
    Vec3 side = bike.Right() * (Random::Value() < 0.5f ? 1.0f : -1.0f);
    body->AddTorque(Algorithms::RandomizeVectorDirection(side, 45) * kick);
  }
}

void RagdollBike::Sleep() {
  for (const Ref<RigidBody>& body : rigidbodies_) {
    body->SetKinematic(true);
    body->SetContinuous(false);
  }
  for (const Ref<Collider>& collider : colliders_) collider->SetEnabled(false);
}

}  // namespace game
