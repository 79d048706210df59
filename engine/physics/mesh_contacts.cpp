#include "engine/physics/mesh_contacts.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>

#include "engine/physics/bullet.h"

namespace engine {

// Left alone, a ball that rolls fast over a mesh hits the edges between triangles and hops metres high, and
// one that has sunk by more than its radius is pushed out at the wrong side. So the push always goes along
// the face's own front, and depth is counted from that side.
bool CorrectMeshContact(btManifoldPoint& point, const btCollisionObjectWrapper* first, int, int,
                        const btCollisionObjectWrapper* second, int, int) {
  bool meshIsFirst = first->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE;
  const btCollisionObjectWrapper* mesh = meshIsFirst ? first : second;
  const btCollisionObjectWrapper* other = meshIsFirst ? second : first;
  if (mesh->getCollisionShape()->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE) return false;

  const auto& triangle = *static_cast<const btTriangleShape*>(mesh->getCollisionShape());
  const btTransform& at = mesh->getWorldTransform();
  btVector3 corner = at * triangle.m_vertices1[0];
  btVector3 up = at.getBasis() * (triangle.m_vertices1[1] - triangle.m_vertices1[0])
                                     .cross(triangle.m_vertices1[2] - triangle.m_vertices1[0]);
  if (up.length2() < 1e-12f) return false;
  up.normalize();

  btVector3 onMesh = meshIsFirst ? point.m_positionWorldOnA : point.m_positionWorldOnB;
  btScalar distance = point.getDistance();
  if (other->getCollisionShape()->getShapeType() == SPHERE_SHAPE_PROXYTYPE) {
    btScalar radius = static_cast<const btSphereShape*>(other->getCollisionShape())->getRadius();
    btVector3 center = other->getWorldTransform().getOrigin();
    btScalar height = (center - corner).dot(up);
    btVector3 below = center - up * height;
    if ((below - onMesh).length2() < 1e-6f) {
      distance = height - radius;  // over the face, or sunk below it
    } else {
      distance = height > 0 ? (center - onMesh).length() - radius : btScalar(1);  // over an edge, or past it
    }
    // Touching anywhere but straight below its middle, a spinning wheel would climb.
    onMesh = center - up * (radius + distance);
  }
  btVector3 onOther = onMesh + up * distance;
  point.m_distance1 = distance;
  point.m_normalWorldOnB = meshIsFirst ? -up : up;
  point.m_positionWorldOnA = meshIsFirst ? onMesh : onOther;
  point.m_positionWorldOnB = meshIsFirst ? onOther : onMesh;
  point.m_localPointA = first->getCollisionObject()->getWorldTransform().invXform(point.m_positionWorldOnA);
  point.m_localPointB = second->getCollisionObject()->getWorldTransform().invXform(point.m_positionWorldOnB);
  return true;
}

}  // namespace engine
