#include "engine/render/meshes/mesh_chunks.h"

#include <algorithm>
#include <numeric>

namespace engine {
namespace {

constexpr size_t kTriangles = 64;

Vec3 MiddleOf(const Mesh& mesh, const std::vector<uint32_t>& indices, uint32_t triangle) {
  return mesh.positions[indices[triangle * 3]] + mesh.positions[indices[triangle * 3 + 1]] +
         mesh.positions[indices[triangle * 3 + 2]];
}

}  // namespace

const MeshChunks& MeshChunks::Of(const Mesh& mesh) {
  if (!mesh.chunks) mesh.chunks = std::make_shared<MeshChunks>();
  MeshChunks& found = *mesh.chunks;
  if (found.version == mesh.Version()) return found;
  found.version = mesh.Version();
  found.chunks.clear();
  found.indices.assign(mesh.parts.size(), {});
  for (uint32_t part = 0; part < mesh.parts.size(); ++part) {
    std::vector<uint32_t> triangles(mesh.parts[part].indices.size() / 3);
    std::iota(triangles.begin(), triangles.end(), 0u);
    found.indices[part].reserve(triangles.size() * 3);
    if (!triangles.empty()) found.Split(mesh, part, triangles, 0, triangles.size());
  }
  return found;
}

// Halves the triangles across the longer side of the place they take up, until few are left.
void MeshChunks::Split(const Mesh& mesh, uint32_t part, std::vector<uint32_t>& triangles, size_t begin,
                       size_t end) {
  const std::vector<uint32_t>& from = mesh.parts[part].indices;
  if (end - begin > kTriangles) {
    Bounds middles;
    for (size_t i = begin; i < end; ++i) middles.Add(MiddleOf(mesh, from, triangles[i]));
    Vec3 size = middles.Size();
    float Vec3::*axis = size.x >= size.y && size.x >= size.z ? &Vec3::x
                        : size.y >= size.z                   ? &Vec3::y
                                                             : &Vec3::z;
    size_t half = begin + (end - begin) / 2;
    auto at = [&](size_t index) { return triangles.begin() + static_cast<ptrdiff_t>(index); };
    std::nth_element(at(begin), at(half), at(end), [&](uint32_t a, uint32_t b) {
      return MiddleOf(mesh, from, a).*axis < MiddleOf(mesh, from, b).*axis;
    });
    Split(mesh, part, triangles, begin, half);
    Split(mesh, part, triangles, half, end);
    return;
  }
  std::vector<uint32_t>& to = indices[part];
  Chunk chunk{{}, part, static_cast<uint32_t>(to.size()), static_cast<uint32_t>((end - begin) * 3)};
  std::sort(triangles.begin() + static_cast<ptrdiff_t>(begin),
            triangles.begin() + static_cast<ptrdiff_t>(end));
  for (size_t i = begin; i < end; ++i) {
    for (uint32_t corner = 0; corner < 3; ++corner) {
      uint32_t index = from[triangles[i] * 3 + corner];
      to.push_back(index);
      chunk.bounds.Add(mesh.positions[index]);
    }
  }
  chunks.push_back(chunk);
}

}  // namespace engine
