#pragma once

#include <vector>

#include "engine/core/object.h"

namespace game {

// Measures the generated land and gives the level the box in which its cameras move.
class OcclusionGatherer {
 public:
  static void Gather();
  static std::vector<Object*> FindBlocks(const Object& rootObject);
  static void ProcessBlock(const Object& block);
  static void ExpandOcclusionBounds(const Bounds& bounds);

  static inline Bounds levelBounds;
};

}  // namespace game
