/*
 * Cuts the index list of each part into runs of neighbouring triangles and notes the bounds of
 * each run. Of() does this again when the mesh's version has changed: it takes a part's indices
 * out, and Split() writes them back group by group. The mesh's own index order changes with it, so
 * offsets into the old order no longer hold.
 */
#include "engine/render/meshes/mesh_chunks.h"

#include <algorithm>
#include <utility>

namespace engine {
namespace {

// The most that a chunk holds. 65 triangles become 32 and 33, so the chunks of a larger part have
// 32 to 64.
constexpr size_t kTriangles = 64;

}  // namespace

const MeshChunks& MeshChunks::Of(Mesh& mesh) {
  if (!mesh.chunks) mesh.chunks = std::make_shared<MeshChunks>();
  MeshChunks& found = *mesh.chunks;
  if (found.version == mesh.Version()) return found;
  found.version = mesh.Version();
  found.chunks.clear();
  for (uint32_t part = 0; part < mesh.parts.size(); ++part) {
    // Split() reads from this old list while it fills the part's emptied one.
    const std::vector<uint32_t> corners = std::exchange(mesh.parts[part].indices, {});
    std::vector<Triangle> triangles(corners.size() / 3);
    for (uint32_t i = 0; i < triangles.size(); ++i)
      triangles[i] = {mesh.positions[corners[i * 3]] + mesh.positions[corners[i * 3 + 1]] +
                          mesh.positions[corners[i * 3 + 2]],
                      i};
    mesh.parts[part].indices.reserve(corners.size());
    if (!triangles.empty()) found.Split(mesh, part, corners, triangles);
  }
  return found;
}

// Halves the triangles across the longer side of the place they take up, until few are left.
void MeshChunks::Split(Mesh& mesh, uint32_t part, std::span<const uint32_t> from,
                       std::span<Triangle> triangles) {
  if (triangles.size() > kTriangles) {
    Bounds middles;
    for (const Triangle& triangle : triangles) middles.Add(triangle.middle);
    Vec3 size = middles.Size();
    float Vec3::*axis = size.x >= size.y && size.x >= size.z ? &Vec3::x
                        : size.y >= size.z                   ? &Vec3::y
                                                             : &Vec3::z;
    // Halving by number, not by place, ends even when all the middles coincide.
    const size_t half = triangles.size() / 2;
    std::ranges::nth_element(triangles, triangles.begin() + static_cast<ptrdiff_t>(half), {},
                             [axis](const Triangle& triangle) { return triangle.middle.*axis; });
    Split(mesh, part, from, triangles.first(half));
    Split(mesh, part, from, triangles.subspan(half));
    return;
  }
  std::vector<uint32_t>& to = mesh.parts[part].indices;
  Chunk chunk{{}, part, static_cast<uint32_t>(to.size()), static_cast<uint32_t>(triangles.size() * 3)};
  // Within a chunk the triangles keep the order they had before.
  std::ranges::sort(triangles, {}, &Triangle::index);
  for (const Triangle& triangle : triangles) {
    for (uint32_t corner = 0; corner < 3; ++corner) {
      uint32_t index = from[triangle.index * 3 + corner];
      to.push_back(index);
      chunk.bounds.Add(mesh.positions[index]);
    }
  }
  chunks.push_back(chunk);
}

}  // namespace engine
