/*
 * Collects flat polygons as two lists that must stay in step: the vertices, and for each polygon
 * the number of its corners. Sliced builds its pieces with Quad, Cut rebuilds both lists through
 * CutPolygon, and Skew only moves vertices. Positions grow upwards but texture coordinates
 * downwards, so the lower edge of a rectangle takes the larger v.
 */
#include "engine/ui/flat_mesh.h"

#include <algorithm>
#include <bit>

namespace engine {

uint32_t PackColor(Color color) { return std::bit_cast<uint32_t>(ByteColor(color)); }

namespace {

// Mixes the four bytes separately and rounds: halfway from 0 to 255 gives 128. `t` must lie
// between 0 and 1, or a byte could spill into its neighbours.
uint32_t MixColor(uint32_t a, uint32_t b, float t) {
  uint32_t mixed = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    float from = float(a >> shift & 255), to = float(b >> shift & 255);
    mixed |= uint32_t(from + (to - from) * t + 0.5f) << shift;
  }
  return mixed;
}

}  // namespace

void FlatMesh::Clear() {
  vertices.clear();
  corners.clear();
}

void FlatMesh::Quad(Rect place, Vec2 uvMin, Vec2 uvMax, Color top, Color bottom) {
  if (place.width <= 0 || place.height <= 0) return;
  uint32_t upper = PackColor(top), lower = PackColor(bottom);
  // The corners go around the edge, from bottom left over the top to bottom right. CutPolygon
  // relies on neighbours in the list being neighbours on the outline.
  vertices.push_back({{place.x, place.y}, {uvMin.x, uvMax.y}, lower});
  vertices.push_back({{place.x, place.Top()}, uvMin, upper});
  vertices.push_back({{place.Right(), place.Top()}, {uvMax.x, uvMin.y}, upper});
  vertices.push_back({{place.Right(), place.y}, uvMax, lower});
  corners.push_back(4);
}

// `border` is measured in pixels of the picture and `corner` in units of `place`, both as left,
// top, right, bottom. So corners can be drawn larger or smaller than they are in the picture.
void FlatMesh::Sliced(Rect place, const AtlasPicture& picture, Vec4 border, Vec4 corner, Color top,
                      Color bottom, bool hollow) {
  if (!picture.width || place.width <= 0 || place.height <= 0) return;
  // Small rectangles get smaller corners instead of overlapping ones.
  float fitX = std::min(1.0f, place.width / std::max(1.0f, corner.x + corner.z));
  float fitY = std::min(1.0f, place.height / std::max(1.0f, corner.y + corner.w));
  float x[4] = {place.x, place.x + corner.x * fitX, place.Right() - corner.z * fitX, place.Right()};
  float y[4] = {place.Top(), place.Top() - corner.y * fitY, place.y + corner.w * fitY, place.y};
  Vec2 texel = (picture.uvMax - picture.uvMin) * Vec2{1.0f / picture.width, 1.0f / picture.height};
  float u[4] = {picture.uvMin.x, picture.uvMin.x + border.x * texel.x, picture.uvMax.x - border.z * texel.x,
                picture.uvMax.x};
  float v[4] = {picture.uvMin.y, picture.uvMin.y + border.y * texel.y, picture.uvMax.y - border.w * texel.y,
                picture.uvMax.y};
  // The gradient runs over the whole rectangle, so the rows meet in the same color.
  auto colorAt = [&](float height) { return Lerp(bottom, top, (height - place.y) / place.height); };
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      if (hollow && row == 1 && column == 1) continue;
      Quad({x[column], y[row + 1], x[column + 1] - x[column], y[row] - y[row + 1]}, {u[column], v[row]},
           {u[column + 1], v[row + 1]}, colorAt(y[row]), colorAt(y[row + 1]));
    }
}

// Keeps the side where the dot product with `normal` is at least `distance`. A convex polygon
// gains at most one corner, so `result` needs room for one more than came in.
int CutPolygon(const OverlayVertex* polygon, int corners, Vec2 normal, float distance,
               OverlayVertex* result) {
  int count = 0;
  for (int i = 0; i < corners; ++i) {
    const OverlayVertex &a = polygon[i], &b = polygon[(i + 1) % corners];
    float sideA = Dot(normal, a.position) - distance, sideB = Dot(normal, b.position) - distance;
    if (sideA >= 0) result[count++] = a;
    if ((sideA >= 0) == (sideB >= 0)) continue;
    // The sides differ here, so the divisor is never zero. From 3 inside to -1 outside, the edge
    // is cut at 0.75 of its length.
    float t = sideA / (sideA - sideB);
    result[count++] = {a.position + (b.position - a.position) * t, a.uv + (b.uv - a.uv) * t,
                       MixColor(a.color, b.color, t)};
  }
  return count < 3 ? 0 : count;
}

void FlatMesh::Cut(Vec2 normal, float distance) {
  FlatMesh whole;
  // The old polygons move to `whole`, and this mesh, now empty, collects what is left of them.
  std::swap(whole, *this);
  size_t first = 0;
  for (uint8_t count : whole.corners) {
    OverlayVertex kept[32];
    int left = CutPolygon(&whole.vertices[first], count, normal, distance, kept);
    // Must come before the `continue`, or the polygon after a dropped one would start at the wrong
    // vertex.
    first += count;
    if (!left) continue;
    vertices.insert(vertices.end(), kept, kept + left);
    corners.push_back(uint8_t(left));
  }
}

// What lies at half of `height` stays in place. With a slope of 0.2 and a height of 100, the top
// moves 10 to the right and the bottom 10 to the left.
void FlatMesh::Skew(float slope, float height) {
  for (OverlayVertex& vertex : vertices) vertex.position.x += (vertex.position.y - height / 2) * slope;
}

}  // namespace engine
