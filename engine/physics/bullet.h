#pragma once

// Between the engine's values and the library's. For the .cpp files of this room only.
#include <btBulletDynamicsCommon.h>

#include "engine/math/vector.h"

namespace engine {

inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btQuaternion ToBullet(Quat q) { return {q.x, q.y, q.z, q.w}; }
inline Quat FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }
inline btTransform ToBullet(Vec3 position, Quat rotation) {
  return btTransform(ToBullet(rotation), ToBullet(position));
}

}  // namespace engine
