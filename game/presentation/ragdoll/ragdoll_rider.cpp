#include "game/presentation/ragdoll/ragdoll_rider.h"

#include "engine/core/time.h"
#include "engine/physics/joints.h"
#include "game/foundation/algorithms.h"

namespace game {

COMPONENT(RagdollRider);

namespace {

constexpr float kClimb = 0.45f;  // metres up for each metre ahead
constexpr float kKneePlay = 12;  // degrees that a knee gives in the ways it doesn't bend

// A kick in place of a force: the same change of speed however long a step is.
void Kick(RigidBody* body, Vec3 force) {
  if (body) body->AddForce(force / Time::fixedStep);
}

}  // namespace

void RagdollRider::OnCreated() {
  MakeBody("Hips", "Spine", "", 0.15f, 14, 0);
  MakeBody("Chest", "Neck", "Hips", 0.17f, 24, 30);
  MakeBody("Head", "", "Chest", 0.14f, 6, 45);
  for (std::string side : {"R", "L"}) {
    MakeBody("Arm" + side, "Forearm" + side, "Chest", 0.055f, 3, 75);
    MakeBody("Forearm" + side, "Fingers" + side, "Arm" + side, 0.045f, 2.2f, 50);
    MakeBody("Thigh" + side, "Shin" + side, "Hips", 0.085f, 9, 50);
    MakeBody("Shin" + side, "Foot" + side, "Thigh" + side, 0.065f, 6, 55);
  }
  Sleep();
}

// A capsule from the bone's joint to the next one, or a ball above it.
void RagdollRider::MakeBody(std::string_view bone, std::string_view end, std::string_view joinedTo,
                            float radius, float mass, float swing) {
  Object* at = object().Descendant(bone);
  if (!at) return;
  auto& body = at->Add<RigidBody>();
  body.mass = mass;
  body.drag = 0.15f;
  body.angularDrag = 0.8f;
  body.SetKinematic(true);
  parts_.bodies.push_back(body);
  Object& shape = Object::Make(std::string(bone) + "Shape", at);
  shape.SetLayer(at->layer());
  Object* next = end.empty() ? nullptr : object().Descendant(end);
  if (next) {
    Vec3 way = at->ToLocal(next->Position());
    shape.SetLocalPose(way * 0.5f, Quat::FromTo(Vec3::Up(), way));
    auto& capsule = shape.Add<CapsuleCollider>();
    capsule.radius = radius;
    capsule.height = way.Length() + radius * 1.4f;
    parts_.colliders.push_back(capsule);
  } else {
    shape.SetLocalPose({0, radius * 0.75f, 0}, {});
    auto& ball = shape.Add<SphereCollider>();
    ball.radius = radius;
    parts_.colliders.push_back(ball);
  }
  parts_.colliders.back()->friction = 0.7f;
  if (joinedTo.empty()) return;
  auto& joint = at->Add<CharacterJoint>();
  joint.connectedBody = BodyOf(joinedTo);
  joint.axis = next ? at->ToLocal(next->Position()).Normalized() : Vec3::Up();
  joint.swing1 = joint.swing2 = swing;
  joint.twist = swing * 0.4f;
  if (bone.starts_with("Shin")) joint.swing1 = joint.twist = kKneePlay;
}

RigidBody* RagdollRider::BodyOf(std::string_view bone) const {
  Object* at = object().Descendant(bone);
  return at ? at->Find<RigidBody>() : nullptr;
}

void RagdollRider::Launch(Vec3 bikeVelocity) {
  RigidBody* torso = BodyOf("Chest");
  if (!torso) return;
  float speed = bikeVelocity.Length();
  Vec3 forward = torso->object().Forward();
  // Over the bars, however low the rider crouches: the chest itself may face the ground, or even backwards.
  Vec3 ahead = Cross(BodyOf("Hips")->object().Right(), Vec3::Up()).Normalized();
  Vec3 flight = (ahead + Vec3{0, kClimb, 0}).Normalized();
  parts_.Wake(flight * speed);
  if (speed * speed <= 0.01f) return;
  auto push = [&](std::string_view bone, float share) {
    Kick(BodyOf(bone), Algorithms::RandomizeVectorDirection(forward, 30) * (speed * share * 5));
  };
  push("Chest", relativeLaunchForce_Torso);
  push("ForearmL", relativeLaunchForce_Arms);
  push("ForearmR", relativeLaunchForce_Arms);
}

}  // namespace game
