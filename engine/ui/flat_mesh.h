#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/overlay.h"
#include "engine/ui/atlas.h"

namespace engine {

uint32_t PackColor(Color color);

// What a graphic looks like: convex polygons in window pixels, counted from the lower left corner of its
// rectangle.
struct FlatMesh {
  std::vector<OverlayVertex> vertices;
  std::vector<uint8_t> corners;  // of each polygon
  bool solid = true;             // shown at full strength: what lies under a solid colour needn't be drawn

  void Clear();
  void Quad(Rect place, Vec2 uvMin, Vec2 uvMax, Color top, Color bottom);
  void Quad(Rect place, const AtlasPicture& picture, Color color) {
    Quad(place, picture.uvMin, picture.uvMax, color, color);
  }
  // Corners keep their size, the middle stretches. `border` is in pixels of the picture, `corner` on the
  // screen.
  void Sliced(Rect place, const AtlasPicture& picture, Vec4 border, Vec4 corner, Color top, Color bottom,
              bool hollow = false);
  // Keeps the part where normal * point >= distance.
  void Cut(Vec2 normal, float distance);
  // Leans everything to the right by `slope` pixels for each pixel of height.
  void Skew(float slope, float height);
};

// Cuts one polygon; `corners` vertices in, as many as returned out.
int CutPolygon(const OverlayVertex* polygon, int corners, Vec2 normal, float distance, OverlayVertex* result);

}  // namespace engine
