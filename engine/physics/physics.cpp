/*
 * Answers ray questions against the current world and keeps the table of which layers touch.
 * Raycast only works out an end point and leaves the rest to Linecast. PhysicsWorld fills the
 * table when it is made, and its broadphase filter reads it through Collides. With no world, rays
 * hit nothing and a layer change only alters the table.
 */
#include "engine/physics/physics.h"

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include <algorithm>

#include "engine/physics/bullet.h"
#include "engine/physics/physics_world.h"

namespace engine {

namespace {

uint32_t layerMasks[32];

struct NearestRay : btCollisionWorld::ClosestRayResultCallback {
  NearestRay(Vec3 from, Vec3 to, uint32_t layers, bool triggers)
      : ClosestRayResultCallback(ToBullet(from), ToBullet(to)), layers_(layers), triggers_(triggers) {
    m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
  }
  bool needsCollision(btBroadphaseProxy* proxy) const override {
    const PhysicsThing& thing = PhysicsThing::Of(*static_cast<btCollisionObject*>(proxy->m_clientObject));
    return (layers_ >> thing.layer & 1) && (triggers_ || !thing.trigger);
  }
  btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool normalInWorldSpace) override {
    // Bullet gives the child's number for a compound but the triangle's number for a mesh, so
    // Linecast uses it only when there are several colliders.
    child = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : 0;
    return ClosestRayResultCallback::addSingleResult(result, normalInWorldSpace);
  }
  int child = 0;

 private:
  uint32_t layers_;
  bool triggers_;
};

}  // namespace

bool Physics::Raycast(Vec3 origin, Vec3 direction, float length, uint32_t mask, RaycastHit* hit,
                      bool withTriggers) {
  // The cut keeps the end point finite: infinity times a zero component would be NaN.
  return Linecast(origin, origin + direction.Normalized() * std::min(length, kUnlimited), mask, hit,
                  withTriggers);
}

bool Physics::Linecast(Vec3 from, Vec3 to, uint32_t mask, RaycastHit* hit, bool withTriggers) {
  PhysicsWorld* current = PhysicsWorld::Get();
  if (!current) return false;
  current->Refresh();
  NearestRay ray(from, to, mask, withTriggers);
  current->World().rayTest(ToBullet(from), ToBullet(to), ray);
  if (!ray.hasHit()) return false;
  if (hit) {
    const std::vector<Collider*>& colliders = PhysicsThing::Of(*ray.m_collisionObject).colliders;
    size_t child = colliders.size() > 1 ? std::clamp<size_t>(ray.child, 0, colliders.size() - 1) : 0;
    hit->point = FromBullet(ray.m_hitPointWorld);
    hit->normal = FromBullet(ray.m_hitNormalWorld);
    hit->distance = Distance(from, hit->point);
    hit->collider = colliders[child];
  }
  return true;
}

bool Physics::Collides(int layer, int otherLayer) { return layerMasks[layer & 31] >> (otherLayer & 31) & 1; }

void Physics::SetCollides(int layer, int otherLayer, bool collides) {
  if (Collides(layer, otherLayer) == collides) return;
  // Flipping is right only because equal values returned above. Layers 3 and 5 flip bit 5 of mask
  // 3 and bit 3 of mask 5; for a layer with itself a second flip would undo the first.
  layerMasks[layer & 31] ^= 1u << (otherLayer & 31);
  if (layer != otherLayer) layerMasks[otherLayer & 31] ^= 1u << (layer & 31);
  PhysicsWorld* current = PhysicsWorld::Get();
  if (!current) return;
  btCollisionObjectArray& objects = current->World().getCollisionObjectArray();
  // Files each object anew, so that its pairs are filtered by the changed table.
  for (int i = 0; i < objects.size(); ++i) current->World().refreshBroadphaseProxy(objects[i]);
}

void Physics::SetCollisionMask(int layer, uint32_t mask) {
  for (int other = 0; other < 32; ++other) SetCollides(layer, other, mask >> other & 1);
}

}  // namespace engine
