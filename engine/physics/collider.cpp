/*
 * Turns colliders into Bullet shapes and tells the physics world when one is enabled, disabled or
 * changed. Shape takes the scale from the object's matrix and hands it to MakeShape, which each
 * kind of collider answers in its own way. A shape therefore already contains the scale, and
 * whoever places it adds only position and rotation. For meshes, the triangles come from a text
 * resource or from SetMesh, and are checked before Bullet gets them.
 */
#include "engine/physics/collider.h"

#include <sstream>

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/physics/bullet.h"
#include "engine/physics/physics_world.h"
#include "engine/physics/rigid_body.h"

namespace engine {

COMPONENT(SphereCollider);
COMPONENT(BoxCollider);
COMPONENT(CapsuleCollider);
COMPONENT(MeshCollider);

namespace {

// The array keeps pointers into both lists, so it must be declared after them. It takes the
// address of the first vertex, so there has to be one; IsSound makes sure of that.
struct MeshData {
  std::vector<Vec3> vertices;
  std::vector<int> triangles;
  btTriangleIndexVertexArray array;

  MeshData(std::vector<Vec3> points, std::vector<int> corners)
      : vertices(std::move(points)),
        triangles(std::move(corners)),
        array(static_cast<int>(triangles.size() / 3), triangles.data(), 3 * sizeof(int),
              static_cast<int>(vertices.size()), &vertices[0].x, sizeof(Vec3)) {}
};

// The library's mesh only points to its triangles; this one owns them.
struct MeshShape : private MeshData, public btBvhTriangleMeshShape {
  // Bases are built in the order in which they are named, so the triangles exist before Bullet
  // builds its tree over them, and they go after it.
  MeshShape(std::vector<Vec3> points, std::vector<int> corners)
      : MeshData(std::move(points), std::move(corners)), btBvhTriangleMeshShape(&array, true) {}
};

void ReadObj(const std::string& text, std::vector<Vec3>& vertices, std::vector<int>& triangles) {
  std::istringstream lines(text);
  std::string line, word;
  while (std::getline(lines, line)) {
    std::istringstream words(line);
    words >> word;
    if (word == "v") {
      Vec3 v;
      words >> v.x >> v.y >> v.z;
      vertices.push_back(v);
    } else if (word == "f") {
      // Corners count from 1 in the file and from 0 here. atoi stops at the slash, so "7/2/5"
      // gives 6.
      std::vector<int> face;
      while (words >> word) face.push_back(std::atoi(word.c_str()) - 1);
      // A face becomes a fan around its first corner: 0 1 2 3 gives the triangles 0 1 2 and 0 2 3.
      // Fewer than three corners give none.
      for (size_t i = 2; i < face.size(); ++i)
        triangles.insert(triangles.end(), {face[0], face[i - 1], face[i]});
    }
    // An empty line extracts nothing and leaves the word as it was; after a "v" line it would
    // count as another vertex.
    word.clear();
  }
}

bool IsSound(const std::vector<Vec3>& vertices, const std::vector<int>& triangles) {
  if (triangles.size() < 3 || triangles.size() % 3 != 0) return false;
  for (int corner : triangles)
    if (corner < 0 || corner >= static_cast<int>(vertices.size())) return false;
  return true;
}

}  // namespace

void Collider::OnEnabled() {
  if (PhysicsWorld* world = PhysicsWorld::Get()) world->Add(*this);
}

void Collider::OnDisabled() {
  if (PhysicsWorld* world = PhysicsWorld::Get()) world->Remove(*this);
}

void Collider::Changed() {
  // An inactive collider needs nothing here, as OnEnabled hands it over later.
  if (PhysicsWorld* world = PhysicsWorld::Get(); world && IsActive()) world->Add(*this);
}

// The nearest active body, from the collider's own object upwards. An inactive one doesn't stop
// the search.
RigidBody* Collider::AttachedBody() const {
  for (Object* at = &object(); at; at = at->Parent())
    if (RigidBody* body = at->Find<RigidBody>(); body && body->IsActive()) return body;
  return nullptr;
}

Bounds Collider::WorldBounds() const {
  std::unique_ptr<btCollisionShape> shape = Shape();
  btVector3 low, high;
  // The centre goes through the whole matrix, scale included, while the shape has its scale built
  // in. The result is the upright box around the turned shape.
  shape->getAabb(ToBullet(object().ToWorld(center), object().Rotation()), low, high);
  return {FromBullet(low), FromBullet(high)};
}

std::unique_ptr<btCollisionShape> Collider::Shape() const {
  // The columns are the object's axes, and their lengths are the scale, however it is turned: with
  // a scale of 2 along x and a quarter turn about z, the first column is (0, 2, 0) and still gives
  // 2. Mirroring is lost, as a length has no sign.
  const Mat4& m = object().LocalToWorld();
  return MakeShape({Vec3{m.m[0][0], m.m[1][0], m.m[2][0]}.Length(),
                    Vec3{m.m[0][1], m.m[1][1], m.m[2][1]}.Length(),
                    Vec3{m.m[0][2], m.m[1][2], m.m[2][2]}.Length()});
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(Vec3 scale) const {
  // A sphere can't be stretched, so the largest axis decides: radius 0.5 at scale (1, 3, 2) gives
  // 1.5.
  return std::make_unique<btSphereShape>(radius * std::max({scale.x, scale.y, scale.z}));
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(Vec3 scale) const {
  // Bullet wants half the edges, and none of them negative.
  Vec3 half = size * scale * 0.5f;
  return std::make_unique<btBoxShape>(btVector3(std::abs(half.x), std::abs(half.y), std::abs(half.z)));
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(Vec3 scale) const {
  float along = direction == 0 ? scale.x : direction == 1 ? scale.y : scale.z;
  float across = direction == 0 ? scale.y : scale.x;
  // Bullet's height leaves out the round ends: height 2 and radius 0.5 at scale 1 leave 1. Where
  // the ends alone are longer than the height, 0 remains and the capsule is a sphere.
  float straight = std::max(0.0f, height * along - 2 * radius * across);
  if (direction == 0) return std::make_unique<btCapsuleShapeX>(radius * across, straight);
  if (direction == 2) return std::make_unique<btCapsuleShapeZ>(radius * across, straight);
  return std::make_unique<btCapsuleShape>(radius * across, straight);
}

void MeshCollider::SetMesh(std::vector<Vec3> vertices, std::vector<int> triangles) {
  vertices_ = std::move(vertices);
  triangles_ = std::move(triangles);
  Changed();
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(Vec3 scale) const {
  std::vector<Vec3> vertices = vertices_;
  std::vector<int> triangles = triangles_;
  if (!mesh.empty()) {
    if (auto text = Resources::ReadText(mesh)) {
      ReadObj(*text, vertices, triangles);
    } else {
      Log::Error("MeshCollider", "there is no mesh \"" + mesh + "\" for " + object().Path());
    }
  }
  if (!IsSound(vertices, triangles)) {
    // Having no triangles at all is no error. The empty shape spares callers such as WorldBounds a
    // check for null.
    if (!triangles.empty()) Log::Error("MeshCollider", "broken triangle list on " + object().Path());
    return std::make_unique<btEmptyShape>();
  }
  // Has to happen before the shape is made, because Bullet computes its tree from these positions
  // at once. Only the local copy is scaled, so the next call starts from the original vertices.
  for (Vec3& vertex : vertices) vertex = vertex * scale;
  return std::make_unique<MeshShape>(std::move(vertices), std::move(triangles));
}

}  // namespace engine
