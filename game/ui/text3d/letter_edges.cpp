/*
 * Finds the level edges of a letter's walls and bevels and lays a four-cornered band along each.
 * The bands of part 0 go into part 2, those of part 1 into part 3. A band has no width in the
 * mesh: its inner and outer corners share their positions and differ in normal and alpha, 1 inside
 * and 0 outside.
 */
#include "game/ui/text3d/letter_edges.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace game {

namespace {

constexpr float kClear = 0.002f;  // of the surface that a rim lies on

// Where a part's walls and bevels begin and end, and which way is out there.
struct Rims {
  struct Edge {
    Vec3 corners[2], inside;  // the normal of what it surrounds
  };
  std::vector<Edge> edges;
  // Keyed by the exact position, so edges that meet in a corner add to one direction. Walls facing
  // +x and +z give the diagonal between them, and their bands meet without a gap.
  std::map<std::tuple<float, float, float>, Vec3> outwards;
  Vec3& Outwards(Vec3 corner) { return outwards[{corner.x, corner.y, corner.z}]; }

  Rims(const Mesh& mesh, const Mesh::Part& part) {
    for (size_t i = 0; i + 2 < part.indices.size(); i += 3) {
      Vec3 triangle[3];
      for (size_t k = 0; k < 3; ++k) triangle[k] = mesh.positions[part.indices[i + k]];
      Vec3 facing = Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]).Normalized();
      if (std::abs(facing.y) > 0.99f) continue;  // it lies flat
      bool wall = std::abs(facing.y) < 0.1f;
      for (size_t k = 0; k < 3; ++k) {
        Vec3 from = triangle[k], to = triangle[(k + 1) % 3];
        bool upper = from.y > triangle[(k + 2) % 3].y;
        // Only edges with both ends at the same height count. In a triangle with heights 0, 0 and
        // 1 the level edge is a lower one, and it is kept only if the triangle is a wall.
        if (from.y != to.y || (!upper && !wall)) continue;
        // On an upper edge the normal is halfway between the wall and the top: a wall facing (1,
        // 0, 0) gives about (0.71, 0.71, 0).
        edges.push_back({{from, to}, (facing + Vec3::Up() * (upper ? 1.0f : 0.0f)).Normalized()});
        for (Vec3 corner : {from, to}) Outwards(corner) += Vec3{facing.x, 0, facing.z};
      }
    }
  }
};

float TopOf(const Mesh& mesh, const Mesh::Part& part) {
  float top = -1e9f;
  for (uint32_t index : part.indices) top = std::max(top, mesh.positions[index].y);
  return top;
}

}  // namespace

std::shared_ptr<Mesh> WithSoftEdges(const Mesh& letter) {
  std::shared_ptr<Mesh> soft = letter.Copy();
  soft->parts.resize(4);
  // Filled up to the number of positions, so that the corners appended below have the same index
  // in every array.
  soft->normals.resize(letter.positions.size(), Vec3::Up());
  soft->colors.assign(letter.positions.size(), {});
  auto add = [&](Vec3 corner, Vec3 normal, float alpha) {
    soft->positions.push_back(corner);
    soft->normals.push_back(normal);
    soft->colors.push_back({1, 1, 1, alpha});
    return uint32_t(soft->positions.size() - 1);
  };
  for (size_t part = 0; part < std::min<size_t>(letter.parts.size(), 2); ++part) {
    Rims rims(letter, letter.parts[part]);
    // The face's walls are seen only where they stand out of the outline.
    float lowest = part == 0 && letter.parts.size() > 1 ? TopOf(letter, letter.parts[1]) + kClear : -1e9f;
    for (const Rims::Edge& edge : rims.edges) {
      uint32_t band[4];
      for (size_t end = 0; end < 2; ++end) {
        // The direction is looked up before the corner is raised, since the map knows it by its
        // original height.
        Vec3 corner = edge.corners[end], out = rims.Outwards(corner).Normalized();
        corner.y = std::max(corner.y, lowest);
        band[end] = add(corner, edge.inside, 1);
        band[2 + end] = add(corner, out, 0);
      }
      soft->parts[2 + part].indices.insert(soft->parts[2 + part].indices.end(),
                                           {band[0], band[1], band[2], band[2], band[1], band[3]});
    }
  }
  // A letter without texture coordinates stays without; otherwise the new corners need entries
  // too.
  if (!soft->uv.empty()) soft->uv.resize(soft->positions.size());
  soft->Changed();
  return soft;
}

}  // namespace game
