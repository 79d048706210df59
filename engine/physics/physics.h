#pragma once

#include <cstdint>
#include <string_view>

#include "engine/core/component.h"

namespace engine {

class Collider;

struct RaycastHit {
  Vec3 point;
  Vec3 normal;
  float distance = 0;
  Collider* collider = nullptr;
};

// Questions to the physical world, and its rules.
class Physics {
 public:
  static constexpr float kUnlimited = 1e5f;

  // The nearest collider on the layers of `mask`. `direction` need not be of unit length.
  static bool Raycast(Vec3 origin, Vec3 direction, float length, uint32_t mask, RaycastHit* hit = nullptr,
                      bool withTriggers = false);
  static bool Linecast(Vec3 from, Vec3 to, uint32_t mask, RaycastHit* hit = nullptr,
                       bool withTriggers = false);

  // Which layers touch each other; all do at first.
  static void SetCollides(int layer, int otherLayer, bool collides);
  static bool Collides(int layer, int otherLayer);
  // `layer` touches the layers in `mask` and no others.
  static void SetCollisionMask(int layer, uint32_t mask);

  static inline Vec3 gravity{0, -9.81f, 0};
  // Distance at which two shapes already count as touching.
  static constexpr float kContactOffset = 0.01f;
};

}  // namespace engine
