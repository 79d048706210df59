/*
 * Keeps Bullet's world in step with the game's components and carries the results back to them.
 * Add and Changed only fill waiting lists; Refresh builds from these, colliders first, then
 * bodies, then joints, because each needs the one before. A step runs Refresh, MoveIn, the
 * simulation, MoveOut, FindPairs and TellListeners in that order. A solid collider with a body
 * becomes part of that body's shape, while triggers and colliders without a body get a collision
 * object of their own. Pose versions show whether the game has moved an object since its pose was
 * last copied.
 */
#include "engine/physics/physics_world.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/physics/joints.h"
#include "engine/physics/mesh_contacts.h"
#include "engine/physics/rigid_body_parts.h"

namespace engine {

SYSTEM(10, PhysicsWorld);

namespace {

// Null until the constructor has finished its setup and again from the start of the destructor, so
// joints and rays that come at such a time do nothing.
PhysicsWorld* current = nullptr;

struct LayerFilter : btOverlapFilterCallback {
  bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
    const PhysicsThing& first = PhysicsThing::Of(*static_cast<btCollisionObject*>(a->m_clientObject));
    const PhysicsThing& second = PhysicsThing::Of(*static_cast<btCollisionObject*>(b->m_clientObject));
    if (!first.moves && !second.moves) return false;
    // Keeps a trigger from reporting the very body that carries it.
    if (first.body && first.body == second.body) return false;
    return Physics::Collides(first.layer, second.layer);
  }
};

void SetMaterial(btCollisionObject& object, const Collider& collider) {
  object.setFriction(collider.friction);
  object.setRestitution(collider.bounciness);
}

}  // namespace

// A collider that stands in the world by itself.
struct PhysicsWorld::Loose {
  // The object's user pointer aims at this, so a Loose must stay at one address; loose_ therefore
  // holds pointers. It lists exactly one collider.
  PhysicsThing thing;
  std::unique_ptr<btCollisionShape> shape;
  btCollisionObject object;
  uint32_t poseVersion = 0;
};

// Two colliders that touch, or one inside a trigger.
struct PhysicsWorld::Pair {
  Collider* a;
  Collider* b;
  bool trigger;
  // Touched in the latest FindPairs. A pair left unseen has ended and is dropped once its last
  // events are written down.
  bool seen;
  bool isNew;
};

// Works only for objects whose user pointer is set, which BuildLoose and BuildBody do before they
// add an object to the world.
PhysicsThing& PhysicsThing::Of(const btCollisionObject& object) {
  return *static_cast<PhysicsThing*>(object.getUserPointer());
}

PhysicsWorld* PhysicsWorld::Get() { return current; }

// Bullet sets aside 4 MB for thousands of contacts; a race has some dozens, and more come from the heap.
static btDefaultCollisionConstructionInfo SmallPools() {
  btDefaultCollisionConstructionInfo pools;
  pools.m_defaultMaxPersistentManifoldPoolSize = pools.m_defaultMaxCollisionAlgorithmPoolSize = 256;
  return pools;
}

PhysicsWorld::PhysicsWorld()
    : configuration_(std::make_unique<btDefaultCollisionConfiguration>(SmallPools())),
      dispatcher_(std::make_unique<btCollisionDispatcher>(configuration_.get())),
      broadphase_(std::make_unique<btDbvtBroadphase>()),
      solver_(std::make_unique<btSequentialImpulseConstraintSolver>()),
      filter_(std::make_unique<LayerFilter>()),
      world_(std::make_unique<btDiscreteDynamicsWorld>(dispatcher_.get(), broadphase_.get(), solver_.get(),
                                                       configuration_.get())) {
  // The table outlives a world, so each new one starts over with all layers touching; masks set
  // before this point do not last.
  for (int layer = 0; layer < 32; ++layer) Physics::SetCollisionMask(layer, ~0u);
  world_->getPairCache()->setOverlapFilterCallback(filter_.get());
  // Bullet then refreshes the boxes of active objects only. Standing colliders are asleep, so
  // BuildLoose and MoveIn update theirs by hand.
  world_->setForceUpdateAllAabbs(false);
  world_->getSolverInfo().m_numIterations = 20;
  world_->getSolverInfo().m_erp = 0.5f;  // joints close half of their gap in a step
  world_->getSolverInfo().m_splitImpulsePenetrationThreshold =
      0;  // pushing bodies out of the ground gives no speed
  gContactAddedCallback = &CorrectMeshContact;
  current = this;
}

PhysicsWorld::~PhysicsWorld() {
  current = nullptr;
  // The world only points to these objects, so they are taken out while both sides still exist.
  for (auto& loose : loose_) world_->removeCollisionObject(&loose->object);
}

btRigidBody* PhysicsWorld::BodyOf(const RigidBody& body) { return &body.Body(); }

// A collider that is already built may be added again, to have it built anew; until the next
// Refresh it waits once, however often it is added.
void PhysicsWorld::Add(Collider& collider) {
  if (std::find(newColliders_.begin(), newColliders_.end(), &collider) == newColliders_.end())
    newColliders_.push_back(&collider);
}

void PhysicsWorld::Remove(Collider& collider) {
  std::erase(newColliders_, &collider);
  // The pairs hold plain pointers, so they go at once, and no exit or end is told for them.
  std::erase_if(pairs_, [&](const Pair& pair) { return pair.a == &collider || pair.b == &collider; });
  DropLoose(collider);
  for (RigidBody* body : bodies_)
    if (std::erase(body->parts_->thing.colliders, &collider)) Changed(*body);
}

void PhysicsWorld::DropLoose(Collider& collider) {
  auto at = std::find_if(loose_.begin(), loose_.end(),
                         [&](const auto& loose) { return loose->thing.colliders[0] == &collider; });
  if (at == loose_.end()) return;
  world_->removeCollisionObject(&(*at)->object);
  loose_.erase(at);
}

void PhysicsWorld::Add(RigidBody& body) {
  bodies_.push_back(&body);
  Changed(body);
  // Colliders that stood alone so far may belong to it now.
  for (Collider* collider : body.object().FindAllInChildren<Collider>())
    if (collider->IsActive()) Add(*collider);
}

void PhysicsWorld::Remove(RigidBody& body) {
  std::erase(bodies_, &body);
  std::erase(changedBodies_, &body);
  // Constraints refer to the body, so they go before it leaves the world.
  Untie(body);
  if (body.parts_->simulated) world_->removeRigidBody(body.parts_->body.get());
  body.parts_->simulated = false;
}

// Its joints wait until they can be made anew.
void PhysicsWorld::Untie(RigidBody& body) {
  for (Joint* joint : joints_) {
    if (!joint->constraint_) continue;
    const btRigidBody* own = &body.Body();
    // The body may be at either end. A joint to the world has Bullet's own fixed body at the other
    // end, which matches no component.
    if (&joint->constraint_->getRigidBodyA() != own && &joint->constraint_->getRigidBodyB() != own) continue;
    world_->removeConstraint(joint->constraint_.get());
    joint->constraint_.reset();
    newJoints_.push_back(joint);
  }
}

// Queues the body for the next Refresh, once however often it changes. A body that is not in
// bodies_ is ignored, so Add has to list it first.
void PhysicsWorld::Changed(RigidBody& body) {
  if (std::find(changedBodies_.begin(), changedBodies_.end(), &body) == changedBodies_.end() &&
      std::find(bodies_.begin(), bodies_.end(), &body) != bodies_.end())
    changedBodies_.push_back(&body);
}

void PhysicsWorld::Add(Joint& joint) {
  joints_.push_back(&joint);
  // joints_ keeps the joint until Remove, newJoints_ only until its constraint is made.
  newJoints_.push_back(&joint);
}

void PhysicsWorld::Remove(Joint& joint) {
  std::erase(joints_, &joint);
  std::erase(newJoints_, &joint);
  if (joint.constraint_) world_->removeConstraint(joint.constraint_.get());
  joint.constraint_.reset();
}

void PhysicsWorld::Refresh() {
  if (newColliders_.empty() && changedBodies_.empty() && newJoints_.empty()) return;
  std::vector<Collider*> colliders;
  colliders.swap(newColliders_);
  for (Collider* collider : colliders) {
    DropLoose(*collider);
    RigidBody* body = collider->AttachedBody();
    // The collider may have changed its parent or become a trigger, so it leaves whichever body
    // held it before it is filed again.
    for (RigidBody* other : bodies_)
      if (std::erase(other->parts_->thing.colliders, collider)) Changed(*other);
    // Bullet switches off the contact response for a whole object, so a trigger can't share the
    // shape of a solid body.
    if (!body || collider->isTrigger) {
      BuildLoose(*collider);
    } else {
      body->parts_->thing.colliders.push_back(collider);
      Changed(*body);
    }
  }
  // Bodies come after all colliders, so one that has gained four of them is built once, not four
  // times.
  std::vector<RigidBody*> bodies;
  bodies.swap(changedBodies_);
  for (RigidBody* body : bodies) BuildBody(*body);

  std::vector<Joint*> joints;
  // Swapped out because a joint that must wait is pushed back into newJoints_ during the loop.
  joints.swap(newJoints_);
  for (Joint* joint : joints) {
    RigidBody* own = joint->object().Find<RigidBody>();
    RigidBody* other = joint->connectedBody.Get();
    if (!own || !own->parts_ || !own->parts_->simulated ||
        (other && (!other->parts_ || !other->parts_->simulated))) {
      newJoints_.push_back(joint);  // waits for its bodies
      continue;
    }
    joint->constraint_ = joint->Make(*own, other);
    // With true, the two tied bodies no longer collide with each other.
    world_->addConstraint(joint->constraint_.get(), true);
    joint->Apply();
  }
}

void PhysicsWorld::BuildLoose(Collider& collider) {
  auto loose = std::make_unique<Loose>();
  Object& object = collider.object();
  RigidBody* body = collider.AttachedBody();
  loose->thing = {body, {&collider}, object.layer(), collider.isTrigger, body != nullptr};
  loose->shape = collider.Shape();
  btCollisionObject& solid = loose->object;
  solid.setUserPointer(&loose->thing);
  solid.setCollisionShape(loose->shape.get());
  SetMaterial(solid, collider);
  int flags =
      collider.isTrigger ? btCollisionObject::CF_NO_CONTACT_RESPONSE : btCollisionObject::CF_STATIC_OBJECT;
  // Bullet calls the contact callback only for objects with this flag, so CorrectMeshContact is
  // not run for contacts between plain shapes.
  if (loose->shape->getShapeType() == TRIANGLE_MESH_SHAPE_PROXYTYPE)
    flags |= btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;
  solid.setCollisionFlags(flags);
  // Bullet skips a pair when neither object is active. A trigger carried by a body stays awake so
  // that it can meet standing colliders; anything else here may sleep, since the bodies that come
  // to it are awake.
  solid.forceActivationState(body ? DISABLE_DEACTIVATION : ISLAND_SLEEPING);
  solid.setWorldTransform(ToBullet(object.ToWorld(collider.center), object.Rotation()));
  loose->poseVersion = object.PoseVersion();
  // All group bits are set, which leaves the choice of pairs to LayerFilter. BuildBody does the
  // same.
  world_->addCollisionObject(&solid, -1, -1);
  world_->updateSingleAabb(&solid);
  loose_.push_back(std::move(loose));
}

void PhysicsWorld::BuildBody(RigidBody& component) {
  RigidBody::Parts& parts = *component.parts_;
  Object& object = component.object();
  // Leaving the world drops the broadphase entry and the pairs that belong to the old shape.
  if (parts.simulated) world_->removeRigidBody(parts.body.get());
  parts.thing.body = &component;
  parts.thing.layer = object.layer();
  parts.thing.moves = true;

  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  auto compound = std::make_unique<btCompoundShape>();
  btCollisionShape* only = nullptr;
  Quat back = object.Rotation().Inverse();
  for (Collider* collider : parts.thing.colliders) {
    // Bullet puts a body's origin at its centre of mass. With an unturned object at (10, 0, 0), a
    // collider centre at (10, 1, 0) and centerOfMass (0, 0.4, 0), the place is (0, 0.6, 0).
    Vec3 place =
        back * (collider->object().ToWorld(collider->center) - object.Position()) - component.centerOfMass;
    Quat turn = back * collider->object().Rotation();
    shapes.push_back(collider->Shape());
    compound->addChildShape(ToBullet(place, turn), shapes.back().get());
    // A lone shape can do without the compound only if it sits unturned on the centre of mass. On
    // an unscaled object, a sphere with center (0, 0.1, 0) needs the compound when centerOfMass is
    // zero, but not when that is (0, 0.1, 0) too.
    if (parts.thing.colliders.size() == 1 && place.Length() < 1e-5f && Angle(turn, Quat{}) == 0)
      only = shapes.back().get();
    // Bullet keeps one friction and one bounciness for each object, so the last collider in the
    // list decides for the whole body.
    SetMaterial(*parts.body, *collider);
  }
  btCollisionShape* shape = only ? only : compound.get();
  // An inertia set on the component wins. Without colliders there is no size to work one out from,
  // so a mass of 5 gives (5, 5, 5).
  if (component.inertia != Vec3{}) {
    parts.inertia = ToBullet(component.inertia);
  } else if (parts.thing.colliders.empty()) {
    parts.inertia = btVector3(1, 1, 1) * component.mass;
  } else {
    shape->calculateLocalInertia(component.mass, parts.inertia);
  }
  shapes.push_back(std::move(compound));
  // The body takes the new shape before the next line frees the old ones.
  parts.body->setCollisionShape(shape);
  parts.shapes = std::move(shapes);
  parts.centerOfMass = component.centerOfMass;
  parts.body->setUserPointer(&parts.thing);
  parts.poseVersion = object.PoseVersion() - 1;  // put it in place before the next step

  // A lock of 1 becomes a factor of 0: lockPosition (0, 1, 0) gives (1, 0, 1), and nothing pushes
  // the body along the world's y.
  Vec3 move = Vec3{1, 1, 1} - component.lockPosition, turn = Vec3{1, 1, 1} - component.lockRotation;
  parts.body->setLinearFactor(ToBullet(move));
  parts.body->setAngularFactor(ToBullet(turn));
  parts.body->forceActivationState(DISABLE_DEACTIVATION);
  parts.body->setMassProps(component.mass, parts.inertia);  // the world files bodies by their mass
  btTransform at =
      ToBullet(object.Position() + object.Rotation() * component.centerOfMass, object.Rotation());
  parts.body->setWorldTransform(at);
  parts.body->setInterpolationWorldTransform(at);
  world_->addRigidBody(parts.body.get(), -1, -1);
  parts.simulated = true;
  // Comes after addRigidBody, which gives a dynamic body the world's own gravity, and after
  // `simulated` is set, without which ApplyKind returns at once.
  ApplyKind(component);
  Untie(component);  // the joints' frames count from the centre of mass
}

void PhysicsWorld::ApplyKind(RigidBody& component) {
  if (!component.parts_ || !component.parts_->simulated) return;
  RigidBody::Parts& parts = *component.parts_;
  btRigidBody& body = *parts.body;
  bool dynamic = !component.isKinematic;
  body.setMassProps(dynamic ? component.mass : 0, dynamic ? parts.inertia : btVector3(0, 0, 0));
  body.updateInertiaTensor();
  // setMassProps marks a body of mass 0 as static, so both marks are cleared before a kinematic
  // body gets its own.
  int flags = body.getCollisionFlags() &
              ~(btCollisionObject::CF_STATIC_OBJECT | btCollisionObject::CF_KINEMATIC_OBJECT);
  body.setCollisionFlags(dynamic ? flags : flags | btCollisionObject::CF_KINEMATIC_OBJECT);
  // Bullet stores gravity as a force, so the mass must be set by now: mass 2 at -9.81 gives
  // -19.62.
  body.setGravity(dynamic && component.useGravity ? ToBullet(Physics::gravity) : btVector3(0, 0, 0));
  if (!dynamic) {
    body.setLinearVelocity(btVector3(0, 0, 0));
    body.setAngularVelocity(btVector3(0, 0, 0));
  }
  btVector3 center;
  btScalar radius = 0;
  if (component.continuous) body.getCollisionShape()->getBoundingSphere(center, radius);
  // A threshold of 0 switches the sweep off. With a bounding radius of 0.5, a step longer than 0.5
  // is swept with a ball of radius 0.2, so that a fast body doesn't pass through thin things.
  body.setCcdMotionThreshold(radius);
  body.setCcdSweptSphereRadius(radius * 0.4f);
}

void PhysicsWorld::OnPhysicsStep(float dt) {
  Refresh();
  MoveIn();
  // With 0 substeps Bullet makes one step of exactly dt and doesn't divide or interpolate it.
  world_->stepSimulation(dt, 0);
  MoveOut();
  FindPairs();
  TellListeners();
}

// Objects that the game has moved since the last step take their bodies along.
void PhysicsWorld::MoveIn() {
  for (RigidBody* component : bodies_) {
    RigidBody::Parts& parts = *component->parts_;
    Object& object = component->object();
    btRigidBody& body = *parts.body;
    if (object.PoseVersion() != parts.poseVersion) {
      parts.poseVersion = object.PoseVersion();
      btTransform at =
          ToBullet(object.Position() + object.Rotation() * component->centerOfMass, object.Rotation());
      body.setWorldTransform(at);
      // Bullet works out a kinematic body's speed from the gap between these two transforms. Set
      // alike, a move by the game is a jump that gives no speed.
      body.setInterpolationWorldTransform(at);
      body.updateInertiaTensor();
    }
    if (component->isKinematic) continue;
    // With a step of 0.02, a drag of 2 keeps 0.96 of the speed. A drag of 60 would give -0.2 and
    // turn the body back, so the factor stops at 0.
    if (component->drag > 0)
      body.setLinearVelocity(body.getLinearVelocity() *
                             std::max(0.0f, 1 - component->drag * Time::fixedStep));
    if (component->angularDrag > 0)
      body.setAngularVelocity(body.getAngularVelocity() *
                              std::max(0.0f, 1 - component->angularDrag * Time::fixedStep));
  }
  for (auto& loose : loose_) {
    Collider& collider = *loose->thing.colliders[0];
    if (collider.object().PoseVersion() == loose->poseVersion) continue;
    loose->poseVersion = collider.object().PoseVersion();
    loose->object.setWorldTransform(
        ToBullet(collider.object().ToWorld(collider.center), collider.object().Rotation()));
    world_->updateSingleAabb(&loose->object);
  }
}

void PhysicsWorld::MoveOut() {
  for (RigidBody* component : bodies_) {
    // The game moves kinematic bodies, so their objects keep the pose they have.
    if (component->isKinematic) continue;
    const btTransform& at = component->parts_->body->getWorldTransform();
    Quat rotation = FromBullet(at.getRotation()).Normalized();
    // Takes off the offset that BuildBody and MoveIn add, from the centre of mass back to the
    // object's origin.
    component->object().SetPose(FromBullet(at.getOrigin()) - rotation * component->centerOfMass, rotation);
  }
  // Read after the last SetPose, so that the next MoveIn doesn't take the results of this step for
  // moves by the game.
  for (RigidBody* component : bodies_) component->parts_->poseVersion = component->object().PoseVersion();
}

void PhysicsWorld::FindPairs() {
  for (Pair& pair : pairs_) pair.seen = pair.isNew = false;
  for (int i = 0; i < dispatcher_->getNumManifolds(); ++i) {
    const btPersistentManifold& manifold = *dispatcher_->getManifoldByIndexInternal(i);
    const PhysicsThing& first = PhysicsThing::Of(*manifold.getBody0());
    const PhysicsThing& second = PhysicsThing::Of(*manifold.getBody1());
    bool trigger = first.trigger || second.trigger;
    // Solid contacts count only with a dynamic body in them; a kinematic one against the ground is
    // left out. Triggers report either way.
    if (!trigger && !(first.body && !first.body->isKinematic) && !(second.body && !second.body->isKinematic))
      continue;
    for (int p = 0; p < manifold.getNumContacts(); ++p) {
      const btManifoldPoint& point = manifold.getContactPoint(p);
      // Bullet also keeps points that are still apart. A gap of 0.005 counts as touching for solid
      // shapes, while a trigger needs the shapes to meet.
      if (point.getDistance() > (trigger ? 0 : Physics::kContactOffset)) continue;
      auto colliderOf = [](const PhysicsThing& thing, int index) {
        // In a compound the index follows the order in which BuildBody added the colliders. A lone
        // shape may report -1 or a triangle's number, and falls back to its only collider.
        return thing.colliders[index >= 0 && index < static_cast<int>(thing.colliders.size()) ? index : 0];
      };
      Collider* a = colliderOf(first, point.m_index0);
      Collider* b = colliderOf(second, point.m_index1);
      auto known = std::find_if(pairs_.begin(), pairs_.end(), [&](const Pair& pair) {
        // The two may come in either order, and several points between them still make one pair.
        return (pair.a == a && pair.b == b) || (pair.a == b && pair.b == a);
      });
      if (known == pairs_.end()) {
        pairs_.push_back({a, b, trigger, true, true});
      } else {
        known->seen = true;
      }
    }
  }
}

void PhysicsWorld::TellListeners() {
  // They may destroy, move and switch anything, so they hear a list that is complete.
  struct Event {
    Ref<Collider> to, other;
    bool trigger, begins, ends;
  };
  std::vector<Event> events;
  for (const Pair& pair : pairs_) {
    // Triggers tell only of entering and leaving, while solid pairs go on to report each step.
    if (pair.trigger && pair.seen && !pair.isNew) continue;
    events.push_back({pair.a, pair.b, pair.trigger, pair.isNew, !pair.seen});
    events.push_back({pair.b, pair.a, pair.trigger, pair.isNew, !pair.seen});
  }
  // Done before any listener runs, because one that disables a collider changes pairs_ through
  // Remove.
  std::erase_if(pairs_, [](const Pair& pair) { return !pair.seen; });

  for (const Event& event : events) {
    if (!event.to || !event.other) continue;
    try {
      if (event.trigger) {
        // Each pair is told from both sides, and only a side that is a trigger hears it; with two
        // triggers both do.
        if (!event.to->isTrigger) continue;
        for (TriggerListener* listener : event.to->object().FindAll<TriggerListener>()) {
          // An earlier listener may have destroyed either collider, so both are looked at again
          // before each call.
          if (!event.to || !event.other) break;
          event.ends ? listener->OnTriggerExit(*event.other) : listener->OnTriggerEnter(*event.other);
        }
      } else if (RigidBody* body = event.to->AttachedBody()) {
        // The listeners sit on the body's object, so a contact of a collider on a child object
        // reaches them as well.
        for (ContactListener* listener : body->object().FindAll<ContactListener>()) {
          if (!event.to || !event.other) break;
          if (event.ends) {
            listener->OnContactEnd();
          } else if (event.begins) {
            listener->OnContactBegin(*event.other);
          } else {
            listener->OnContactStay(*event.other);
          }
        }
      }
    } catch (const std::exception& error) {
      // An exception ends this event for its remaining listeners; the later events are still told.
      Log::Error("Physics", error.what());
    }
  }
}

}  // namespace engine
