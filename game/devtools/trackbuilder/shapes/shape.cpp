/*
 * Holds the tools from which models are built: single faces, solid bodies, and Place, which copies
 * one shape into another. Vertices and indices only ever grow at the end, so indices already given
 * out stay valid. Lathe turns an outline into a body, Trunk is a lathe of two rings, and Beam is a
 * trunk laid between two points. Blob starts from a coarse ball, splits it if asked, and then
 * bends it.
 */
#include "game/devtools/trackbuilder/shapes/shape.h"

#include <array>
#include <map>

#include "engine/math/numbers.h"

namespace game {

void Shape::Place(const Shape& other, const Mat4& pose) {
  // Indices of the other shape count from its own first vertex, so they move up by the number
  // already here. `other` must not be this same shape, as its lists are read while these grow.
  auto first = static_cast<uint32_t>(vertices.size());
  for (const Vertex& vertex : other.vertices)
    vertices.push_back({pose.Point(vertex.position), pose.Direction(vertex.normal).Normalized(), vertex.color,
                        vertex.layered, vertex.loose});
  for (uint32_t index : other.indices) indices.push_back(first + index);
}

void Shape::Triangle(Vec3 a, Vec3 b, Vec3 c, Color color, Vec3 normal) {
  // A zero normal means that none was given; the order of the corners then decides which way it
  // points.
  if (normal == Vec3{}) normal = Cross(b - a, c - a).Normalized();
  for (Vec3 corner : {a, b, c}) {
    indices.push_back(static_cast<uint32_t>(vertices.size()));
    vertices.push_back({corner, normal, color});
  }
}

void Shape::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Color color, Vec3 normal) {
  // Only a, b and c count for the normal, so d should lie in their plane. The triangles are a, b,
  // c and a, c, d, which needs the corners in order round the edge.
  if (normal == Vec3{}) normal = Cross(b - a, c - a).Normalized();
  auto first = static_cast<uint32_t>(vertices.size());
  for (Vec3 corner : {a, b, c, d}) vertices.push_back({corner, normal, color});
  for (uint32_t offset : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(first + offset);
}

void Shape::Sheet(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Color color) {
  Quad(a, b, c, d, color);
  // The reverse order gives the back its own, opposite normal.
  Quad(d, c, b, a, color);
}

void Shape::Leaf(Vertex a, Vertex b, Vertex c) {
  auto first = static_cast<uint32_t>(vertices.size());
  vertices.insert(vertices.end(), {a, b, c});
  // Both sides share the three corners, and with them the normals that the caller gave, so front
  // and back are lit the same.
  for (uint32_t offset : {0u, 1u, 2u, 0u, 2u, 1u}) indices.push_back(first + offset);
}

void Shape::Beam(Vec3 from, Vec3 to, float radius, int sides, Color color) {
  // The trunk grows up from the origin, so it only has to be turned from up to the beam's
  // direction and set at `from`. The two points must differ, or there is no direction. Both ends
  // stay open.
  Place(Trunk(radius, radius, Distance(from, to), sides, color),
        Mat4::Pose(from, Quat::FromTo(Vec3::Up(), (to - from).Normalized())));
}

Shape Shape::Faceted() const {
  Shape hard;
  for (size_t i = 0; i < indices.size(); i += 3) {
    // Corners are copied, not shared, because a shared vertex can hold only one normal. Colour,
    // layers and looseness go along with the copy.
    Vertex corners[] = {vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]};
    Vec3 normal = Cross(corners[1].position - corners[0].position, corners[2].position - corners[0].position)
                      .Normalized();
    for (Vertex corner : corners) {
      corner.normal = normal;
      hard.indices.push_back(static_cast<uint32_t>(hard.vertices.size()));
      hard.vertices.push_back(corner);
    }
  }
  return hard;
}

Shape Shape::Box(Vec3 size, Color color) {
  Shape box;
  float x = size.x / 2, y = size.y, z = size.z / 2;
  Color side = Shade(color, 0.96f);
  box.Quad({-x, 0, -z}, {-x, y, -z}, {x, y, -z}, {x, 0, -z}, side);
  box.Quad({x, 0, z}, {x, y, z}, {-x, y, z}, {-x, 0, z}, side);
  box.Quad({-x, 0, z}, {-x, y, z}, {-x, y, -z}, {-x, 0, -z}, side);
  box.Quad({x, 0, -z}, {x, y, -z}, {x, y, z}, {x, 0, z}, side);
  // The foot corners were given exactly 0, so the comparison is exact. There is no face
  // underneath.
  for (Vertex& corner : box.vertices)  // less light comes to its foot
    if (corner.position.y == 0) corner.color = Shade(color, 0.72f);
  box.Quad({-x, y, -z}, {-x, y, z}, {x, y, z}, {x, y, -z}, color);
  return box;
}

Shape Shape::Lathe(const std::vector<Vec2>& outline, int sides, Color below, Color above) {
  Shape turned;
  auto around = static_cast<uint32_t>(sides);
  for (size_t ring = 0; ring < outline.size(); ++ring) {
    // `way` runs from the ring below to the ring above, or from the ring itself at the ends. The
    // normal stands square to it: for a flat cone from radius 0.5 to 0 over 0.04, `way` is (-0.5,
    // 0.04) and the normal points almost straight up.
    Vec2 at = outline[ring],
         way = outline[std::min(ring + 1, outline.size() - 1)] - outline[ring > 0 ? ring - 1 : 0];
    Color color = Lerp(below, above, InverseLerp(outline.front().y, outline.back().y, at.y));
    auto first = static_cast<uint32_t>(turned.vertices.size());
    for (uint32_t i = 0; i < around; ++i) {
      float angle = 2 * kPi * static_cast<float>(i) / static_cast<float>(sides);
      Vec3 out{std::cos(angle), 0, std::sin(angle)};
      turned.vertices.push_back(
          {out * at.x + Vec3{0, at.y, 0}, (out * way.y - Vec3{0, way.x, 0}).Normalized(), color});
      if (ring == 0) continue;
      // The last side wraps round to the first vertex. With 4 sides, ring 1 starts at 4; for i =
      // 3, `here` is 7, `next` is 4, and below them lie 3 and 0.
      uint32_t here = first + i, next = first + (i + 1) % around;
      // Two triangles fill each side between two rings. The first has its edge on the lower ring,
      // the second on the upper; where that ring has radius 0 the triangle would have no area and
      // is left out.
      if (outline[ring - 1].x > 0)
        turned.indices.insert(turned.indices.end(), {here - around, here, next - around});
      if (at.x > 0) turned.indices.insert(turned.indices.end(), {here, next, next - around});
    }
  }
  return turned;
}

Shape Shape::Trunk(float bottom, float top, float height, int sides, Color color, bool closed) {
  Shape trunk = Lathe({{bottom, 0}, {top, height}}, sides, Shade(color, 0.8f), color);
  // Lathe stores the foot ring first, so the top ring starts at `sides`. A copy of the position is
  // returned, because Triangle adds to the same list while the lid is made.
  auto corner = [&](int k) { return trunk.vertices[static_cast<size_t>(sides + k)].position; };
  for (int i = 1; closed && i + 1 < sides; ++i) trunk.Triangle(corner(0), corner(i + 1), corner(i), color);
  return trunk;
}

Shape Shape::Blob(Vec3 radii, int fineness, float bumps, uint32_t seed, Color below, Color above) {
  // Two rings, turned against each other. The finer ones have poles too, and may be split.
  std::vector<Vec3> points;
  std::vector<std::array<uint32_t, 3>> faces;
  // 8 points make a squat block of 12 triangles: 8 around, 2 on top and 2 below. 10 points and two
  // poles make a ball of 20.
  uint32_t ring = fineness == 0 ? 8 : 10;
  for (uint32_t i = 0; i < ring; ++i) {
    float angle = 2 * kPi * static_cast<float>(i) / static_cast<float>(ring);
    bool upper = i % 2 == 1;
    Vec2 at = fineness > 0 ? Vec2{0.9f, upper ? 0.45f : -0.45f}
              : upper      ? Vec2{0.72f, 0.75f}
                           : Vec2{1.05f, -0.45f};
    points.push_back({std::cos(angle) * at.x, at.y, std::sin(angle) * at.x});
    uint32_t next = (i + 1) % ring, after = (i + 2) % ring;
    // The triangles around stand on their base and on their tip by turns, so the order of corners
    // alternates to keep them facing outwards.
    faces.push_back(upper ? std::array{i, after, next} : std::array{i, next, after});
    // The poles are added after the loop and will have the numbers `ring`, above, and `ring` + 1,
    // below.
    if (fineness > 0) faces.push_back(upper ? std::array{i, ring, after} : std::array{i, after, ring + 1});
  }
  if (fineness > 0) points.insert(points.end(), {{0, 1, 0}, {0, -1, 0}});
  if (fineness == 0) faces.insert(faces.end(), {{1, 5, 3}, {1, 7, 5}, {0, 2, 4}, {0, 4, 6}});
  // A fineness of 1 does not split. At 2 each triangle becomes four, so 20 turn into 80.
  for (int round = 1; round < fineness; ++round) {
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> middles;
    auto middle = [&](uint32_t a, uint32_t b) {
      // The smaller index comes first in the key, so both triangles at an edge find the same
      // middle. Two separate points there would get separate normals and show a seam. The new
      // point is pushed out to the unit ball.
      auto [at, fresh] =
          middles.try_emplace({std::min(a, b), std::max(a, b)}, static_cast<uint32_t>(points.size()));
      if (fresh) points.push_back((points[a] + points[b]).Normalized());
      return at->second;
    };
    std::vector<std::array<uint32_t, 3>> finer;
    for (auto [a, b, c] : faces) {
      uint32_t ab = middle(a, b), bc = middle(b, c), ca = middle(c, a);
      finer.insert(finer.end(), {{a, ab, ca}, {ab, b, bc}, {ca, bc, c}, {ab, bc, ca}});
    }
    faces = std::move(finer);
  }

  Shape blob;
  // The remainder keeps the offset below about 3,600. With seeds in the millions a float would
  // lose the fractions that tell neighbouring points apart.
  float offset = static_cast<float>(seed % 977) * 3.7f;
  for (Vec3 point : points) {
    float noise = PerlinNoise(point.x * 1.7f + offset, point.y * 1.7f + point.z * 2.3f + offset) - 0.5f;
    // With `bumps` 0.4, a noise of 0.25 moves a point out to 1.2 times its place; with 0 the seed
    // has no effect. Colour follows the height on the unit ball, before bumps and radii.
    blob.vertices.push_back(
        {point * radii * (1 + bumps * 2 * noise), {}, Lerp(below, above, point.y * 0.5f + 0.5f)});
  }
  for (auto [a, b, c] : faces) {
    // Left at its full length, which grows with the area, so large faces count for more in the
    // smooth normal of a corner.
    Vec3 normal = Cross(blob.vertices[b].position - blob.vertices[a].position,
                        blob.vertices[c].position - blob.vertices[a].position);
    for (uint32_t index : {a, b, c}) {
      blob.vertices[index].normal += normal;
      blob.indices.push_back(index);
    }
  }
  for (Vertex& vertex : blob.vertices) vertex.normal = vertex.normal.Normalized();
  return blob;
}

}  // namespace game
