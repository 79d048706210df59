#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"

class btCollisionShape;

namespace engine {

class PhysicsWorld;
class RigidBody;

// A solid shape on an object. With a RigidBody on the object or a parent it belongs to that body, otherwise
// it stands still. A trigger lets everything through and reports to the TriggerListeners on its own object.
class Collider : public Component {
 public:
  FIELDS(Collider, isTrigger, center, friction, bounciness)
  bool isTrigger = false;
  Vec3 center;
  float friction = 0.6f;
  float bounciness = 0;

  RigidBody* AttachedBody() const;
  Bounds WorldBounds() const;
  void Changed();  // call it after changing fields of an active collider

  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  friend class PhysicsWorld;
  virtual std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const = 0;

 private:
  std::unique_ptr<btCollisionShape> Shape() const;  // as large as the object makes it
};

class SphereCollider : public Collider {
 public:
  FIELDS_OF(SphereCollider, Collider, radius)
  float radius = 0.5f;

 protected:
  std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const override;
};

class BoxCollider : public Collider {
 public:
  FIELDS_OF(BoxCollider, Collider, size)
  Vec3 size{1, 1, 1};

 protected:
  std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const override;
};

// Stands along the local axis 0 (x), 1 (y) or 2 (z); `height` includes the round ends.
class CapsuleCollider : public Collider {
 public:
  FIELDS_OF(CapsuleCollider, Collider, radius, height, direction)
  float radius = 0.5f;
  float height = 2;
  int direction = 1;

 protected:
  std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const override;
};

// Triangles that stand still: ground and road. They are solid from the front only, the side that
// Cross(b - a, c - a) points to; rays pass their backs.
class MeshCollider : public Collider {
 public:
  FIELDS_OF(MeshCollider, Collider, mesh)
  std::string mesh;  // a Wavefront .obj resource; empty when SetMesh is used

  void SetMesh(std::vector<Vec3> vertices, std::vector<int> triangles);
  const std::vector<Vec3>& Vertices() const { return vertices_; }
  const std::vector<int>& Triangles() const { return triangles_; }

 protected:
  std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const override;

 private:
  std::vector<Vec3> vertices_;
  std::vector<int> triangles_;
};

// For components on a trigger's object: another collider has come into the trigger or left it. The other may
// be a trigger too; at least one of the two belongs to a RigidBody.
class TriggerListener {
 public:
  virtual ~TriggerListener() = default;
  virtual void OnTriggerEnter(Collider& other) = 0;
  virtual void OnTriggerExit(Collider&) {}
};

// For components on a body's object: it touches something solid, first and in every further step.
class ContactListener {
 public:
  virtual ~ContactListener() = default;
  virtual void OnContactBegin(Collider& other) = 0;
  virtual void OnContactStay(Collider&) {}
  virtual void OnContactEnd() {}
};

}  // namespace engine
