/*
 * Answers height queries over a fixed area without testing every triangle. Add enters a triangle
 * in each grid square that its bounding box touches, and Height tests only those in the square of
 * its point. Both clamp to the outermost squares, so they still agree beyond the area.
 */
#include "game/devtools/trackbuilder/land/ground_probe.h"

namespace game {
namespace {
constexpr float kCell = 6;  // metres
}

GroundProbe::GroundProbe(const Rect& area)
    : area_(area),
      columns_(static_cast<int>(area.width / kCell) + 1),
      rows_(static_cast<int>(area.height / kCell) + 1),
      cells_(static_cast<size_t>(columns_ * rows_)) {}

int GroundProbe::Column(float x) const {
  return std::clamp(static_cast<int>((x - area_.x) / kCell), 0, columns_ - 1);
}
int GroundProbe::Row(float z) const {
  return std::clamp(static_cast<int>((z - area_.y) / kCell), 0, rows_ - 1);
}

void GroundProbe::Add(const SeenShapes::Surface& surface) {
  for (size_t i = 0; i < surface.indices.size(); i += 3) {
    Bounds bounds;
    std::array<Vec3, 3> corners;
    for (size_t c = 0; c < 3; ++c) bounds.Add(corners[c] = surface.positions[surface.indices[i + c]]);
    for (int row = Row(bounds.min.z); row <= Row(bounds.max.z); ++row)
      for (int column = Column(bounds.min.x); column <= Column(bounds.max.x); ++column)
        cells_[row * columns_ + column].push_back(static_cast<uint32_t>(triangles_.size()));
    // Must follow the loops above, which use the list's size as the index this triangle is about
    // to get.
    triangles_.push_back(corners);
  }
}

std::optional<float> GroundProbe::Height(float x, float z) const {
  std::optional<float> highest;
  for (uint32_t index : cells_[Row(z) * columns_ + Column(x)]) {
    auto [a, b, c] = triangles_[index];
    // Twice the triangle's signed area seen from above; near zero it could not serve as a divisor.
    float twice = (b.x - a.x) * (c.z - a.z) - (c.x - a.x) * (b.z - a.z);
    if (std::abs(twice) < 1e-5f) continue;  // upright
    float v = ((x - a.x) * (c.z - a.z) - (c.x - a.x) * (z - a.z)) / twice;
    float w = ((b.x - a.x) * (z - a.z) - (x - a.x) * (b.z - a.z)) / twice;
    // The small tolerance keeps points on a shared edge from slipping between two triangles.
    if (v < -1e-4f || w < -1e-4f || v + w > 1.0001f) continue;
    float height = a.y + (b.y - a.y) * v + (c.y - a.y) * w;
    highest = std::max(highest.value_or(height), height);
  }
  return highest;
}

}  // namespace game
