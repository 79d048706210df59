#pragma once

#include <memory>
#include <vector>

#include "engine/core/engine.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

class btBroadphaseInterface;
class btCollisionDispatcher;
class btCollisionObject;
class btDefaultCollisionConfiguration;
class btDiscreteDynamicsWorld;
class btOverlapFilterCallback;
class btRigidBody;
class btSequentialImpulseConstraintSolver;

namespace engine {

class Joint;
class RigidBody;

// What stands behind a simulated thing: one body with its colliders, or a collider of its own.
struct PhysicsThing {
  static PhysicsThing& Of(const btCollisionObject& object);

  RigidBody* body = nullptr;
  std::vector<Collider*> colliders;
  int layer = 0;
  bool trigger = false;
  bool moves = false;
};

// Runs the simulation and keeps it in step with the objects. Inside this room only.
class PhysicsWorld : public System {
 public:
  PhysicsWorld();
  ~PhysicsWorld() override;
  static PhysicsWorld* Get();

  void OnPhysicsStep(float dt) override;

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void Add(RigidBody& body);
  void Remove(RigidBody& body);
  void Changed(RigidBody& body);
  void Add(Joint& joint);
  void Remove(Joint& joint);

  // Builds what has been added or changed since the last time.
  void Refresh();
  void ApplyKind(RigidBody& body);  // kinematic or dynamic
  btDiscreteDynamicsWorld& World() { return *world_; }
  static btRigidBody* BodyOf(const RigidBody& body);

 private:
  struct Loose;  // a collider without a body, or a trigger
  struct Pair;

  void BuildLoose(Collider& collider);
  void BuildBody(RigidBody& body);
  void DropLoose(Collider& collider);
  void Untie(RigidBody& body);
  void MoveIn();
  void MoveOut();
  void FindPairs();
  void TellListeners();

  std::unique_ptr<btDefaultCollisionConfiguration> configuration_;
  std::unique_ptr<btCollisionDispatcher> dispatcher_;
  std::unique_ptr<btBroadphaseInterface> broadphase_;
  std::unique_ptr<btSequentialImpulseConstraintSolver> solver_;
  std::unique_ptr<btOverlapFilterCallback> filter_;
  std::unique_ptr<btDiscreteDynamicsWorld> world_;

  std::vector<Collider*> newColliders_;
  std::vector<RigidBody*> bodies_, changedBodies_;
  std::vector<Joint*> joints_, newJoints_;
  std::vector<std::unique_ptr<Loose>> loose_;
  std::vector<Pair> pairs_;
};

}  // namespace engine
