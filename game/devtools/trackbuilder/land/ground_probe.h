#pragma once

#include <array>
#include <optional>
#include <vector>

#include "game/race/track/level_file.h"

namespace game {

// Tells how high a set of surfaces lies at a place.
class GroundProbe {
 public:
  explicit GroundProbe(const Rect& area);
  void Add(const SeenShapes::Surface& surface);
  std::optional<float> Height(float x, float z) const;  // of the highest triangle there

 private:
  int Column(float x) const;
  int Row(float z) const;

  Rect area_;
  int columns_, rows_;
  std::vector<std::array<Vec3, 3>> triangles_;
  std::vector<std::vector<uint32_t>> cells_;  // the triangles that may reach into each square
};

}  // namespace game
