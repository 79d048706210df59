/*
 * Puts together triangle meshes with a normal and a colour at each vertex, both by joining meshes
 * and by making boxes, tapered trunks and bumpy balls. Every step appends to the same two lists
 * and counts its indices from the number of vertices already there. Corners run so that Cross(b -
 * a, c - a) points out of the solid, and callers who add faces of their own need to keep to that
 * order.
 */
#include "game/devtools/trackbuilder/shape.h"

#include <array>
#include <map>

#include "engine/math/numbers.h"

namespace game {

// Normals are only turned and then brought back to length 1, since a pose may scale. The other
// shape must not be this one, as its lists are read while these grow.
void Shape::Place(const Shape& other, const Mat4& pose) {
  auto first = static_cast<uint32_t>(vertices.size());
  for (const Vertex& vertex : other.vertices)
    vertices.push_back(
        {pose.Point(vertex.position), pose.Direction(vertex.normal).Normalized(), vertex.color});
  for (uint32_t index : other.indices) indices.push_back(first + index);
}

// A zero normal asks for the one that follows from the corners. Vertices aren't shared with
// neighbours, so that edges stay sharp.
void Shape::Triangle(Vec3 a, Vec3 b, Vec3 c, Color color, Vec3 normal) {
  if (normal == Vec3{}) normal = Cross(b - a, c - a).Normalized();
  for (Vec3 corner : {a, b, c}) {
    indices.push_back(static_cast<uint32_t>(vertices.size()));
    vertices.push_back({corner, normal, color});
  }
}

// Splits into a, b, c and a, c, d. The normal comes from the first three corners alone, so the
// fourth should lie in their plane.
void Shape::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Color color, Vec3 normal) {
  if (normal == Vec3{}) normal = Cross(b - a, c - a).Normalized();
  auto first = static_cast<uint32_t>(vertices.size());
  for (Vec3 corner : {a, b, c, d}) vertices.push_back({corner, normal, color});
  for (uint32_t offset : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(first + offset);
}

// Stands on y = 0 with its middle over the origin. There is no bottom face, and the sides are a
// little darker than the top.
Shape Shape::Box(Vec3 size, Color color) {
  Shape box;
  float x = size.x / 2, y = size.y, z = size.z / 2;
  Color shaded = color * Color{0.92f, 0.92f, 0.92f};
  box.Quad({-x, 0, -z}, {-x, y, -z}, {x, y, -z}, {x, 0, -z}, shaded);
  box.Quad({x, 0, z}, {x, y, z}, {-x, y, z}, {-x, 0, z}, shaded);
  box.Quad({-x, 0, z}, {-x, y, z}, {-x, y, -z}, {-x, 0, -z}, shaded);
  box.Quad({x, 0, -z}, {x, y, -z}, {x, y, z}, {x, 0, z}, shaded);
  box.Quad({-x, y, -z}, {-x, y, z}, {x, y, z}, {x, y, -z}, color);
  return box;
}

// Corners come in pairs, lower one even and upper one odd, so a side uses four vertices in a row.
// The first pair is repeated at the end to close the ring. The normal tilts up by the taper: from
// 0.5 to 0.3 over a height of 2 it gets 0.1 for y before it is normalized.
Shape Shape::Trunk(float bottom, float top, float height, int sides, Color color, bool closed) {
  Shape trunk;
  for (int i = 0; i <= sides; ++i) {
    float angle = 2 * kPi * static_cast<float>(i) / static_cast<float>(sides);
    Vec3 out{std::cos(angle), 0, std::sin(angle)};
    Vec3 normal = Vec3{out.x, (bottom - top) / height, out.z}.Normalized();
    trunk.vertices.push_back({out * bottom, normal, color * Color{0.8f, 0.8f, 0.8f}});
    trunk.vertices.push_back({out * top + Vec3{0, height, 0}, normal, color});
    if (i == 0) continue;
    auto a = static_cast<uint32_t>(2 * i - 2);
    for (uint32_t offset : {0u, 1u, 2u, 1u, 3u, 2u}) trunk.indices.push_back(a + offset);
  }
  // A fan from the first upper corner, with sides - 2 triangles. It has vertices of its own for a
  // flat normal, and they stay last in the list.
  if (closed)
    for (int i = 1; i + 1 < sides; ++i) {
      auto corner = [&](int k) { return trunk.vertices[static_cast<size_t>(2 * k + 1)].position; };
      trunk.Triangle(corner(0), corner(i + 1), corner(i), color);
    }
  return trunk;
}

Shape Shape::Blob(Vec3 radii, int fineness, float bumps, uint32_t seed, Color below, Color above) {
  // An octahedron whose triangles are split and pushed out onto the ball.
  std::vector<Vec3> points{{0, 1, 0}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}, {0, -1, 0}};
  std::vector<std::array<uint32_t, 3>> faces{{0, 2, 1}, {0, 3, 2}, {0, 4, 3}, {0, 1, 4},
                                             {5, 1, 2}, {5, 2, 3}, {5, 3, 4}, {5, 4, 1}};
  for (int round = 0; round < fineness; ++round) {
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> middles;
    auto middle = [&](uint32_t a, uint32_t b) {
      // The smaller index goes first, so two triangles find the same middle for their common edge.
      // Without that the ball would have doubled points and could not be shaded smoothly. Each
      // round makes four triangles of one: 8, 32, 128.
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
  // The remainder keeps the offset below about 3,612, where floats still have fine steps for the
  // noise. Seeds that are 977 apart give the same bumps.
  float offset = static_cast<float>(seed % 977) * 3.7f;
  for (Vec3 point : points) {
    // Centred on zero, so bumps go both in and out. A noise of 0.75 with bumps of 0.4 gives a
    // factor of 1.2, and bumps of 0 leave the ball smooth.
    float noise = PerlinNoise(point.x * 1.7f + offset, point.y * 1.7f + point.z * 2.3f + offset) - 0.5f;
    blob.vertices.push_back(
        {point * radii * (1 + bumps * 2 * noise), {}, Lerp(below, above, point.y * 0.5f + 0.5f)});
  }
  for (auto [a, b, c] : faces) {
    Vec3 normal = Cross(blob.vertices[b].position - blob.vertices[a].position,
                        blob.vertices[c].position - blob.vertices[a].position);
    for (uint32_t index : {a, b, c}) {
      // The cross product is longer for larger triangles, so these count for more in the sum. That
      // is why it is normalized only after all faces were added.
      blob.vertices[index].normal += normal;
      blob.indices.push_back(index);
    }
  }
  for (Vertex& vertex : blob.vertices) vertex.normal = vertex.normal.Normalized();
  return blob;
}

}  // namespace game
