/*
 * Simplifies meshes with meshoptimizer. Thin() works in place: it shortens each part's indices
 * first and then removes the vertices that no part uses any more. Thinned() does the same to a
 * copy and remembers the result by source and tolerance.
 */
#include "engine/render/meshes/mesh_thinning.h"

#include <meshoptimizer.h>

#include <algorithm>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {
namespace {

void DropUnusedVertices(Mesh& mesh) {
  constexpr uint32_t kUnused = ~0u;
  size_t count = mesh.positions.size();
  std::vector<uint32_t> place(count, kUnused), kept;
  for (Mesh::Part& part : mesh.parts)
    for (uint32_t& index : part.indices) {
      // Vertices are numbered by their first use: the indices 5, 2, 5 become 0, 1, 0, and `kept`
      // holds 5 and 2.
      if (place[index] == kUnused) {
        place[index] = static_cast<uint32_t>(kept.size());
        kept.push_back(index);
      }
      index = place[index];
    }
  auto pick = [&](auto& values) {
    // Leaves out the attributes that the mesh doesn't have. `count` is the old length, since the
    // positions are already replaced when the others are compared.
    if (values.size() != count) return;
    std::remove_reference_t<decltype(values)> picked;
    picked.reserve(kept.size());
    for (uint32_t from : kept) picked.push_back(values[from]);
    values = std::move(picked);
  };
  pick(mesh.positions);
  pick(mesh.normals);
  pick(mesh.uv);
  pick(mesh.uv2);
  pick(mesh.colors);
  pick(mesh.influences);
  for (Mesh::Blend& blend : mesh.blends) {
    pick(blend.positions);
    pick(blend.normals);
  }
}

}  // namespace

void Thin(Mesh& mesh, float tolerance) {
  if (mesh.positions.empty()) return;
  const float* positions = &mesh.positions[0].x;
  size_t count = mesh.positions.size();
  // The simplifier wants its error relative to the mesh's size: 0.01 metres on a mesh with a scale
  // of 2 is 0.005.
  float share = tolerance / meshopt_simplifyScale(positions, count, sizeof(Vec3));
  for (Mesh::Part& part : mesh.parts) {
    std::vector<uint32_t>& indices = part.indices;
    indices.resize(meshopt_simplify(indices.data(), indices.data(), indices.size(), positions, count,
                                    sizeof(Vec3), 0, share));
    indices.shrink_to_fit();
    meshopt_optimizeVertexCache(indices.data(), indices.data(), indices.size(), count);
  }
  DropUnusedVertices(mesh);
}

std::shared_ptr<Mesh> Thinned(const std::shared_ptr<Mesh>& mesh, float tolerance) {
  struct Made {
    std::weak_ptr<Mesh> from;
    float tolerance;
    std::shared_ptr<Mesh> thinned;
  };
  static std::vector<Made> made;
  if (!mesh || mesh->positions.empty()) return mesh;
  // Lets go of the thinned meshes whose source is gone; the weak pointer doesn't keep a source
  // alive.
  std::erase_if(made, [](const Made& known) { return known.from.expired(); });
  for (const Made& known : made)
    if (known.from.lock() == mesh && known.tolerance == tolerance) return known.thinned;

  std::shared_ptr<Mesh> thinned = mesh->Copy();
  Thin(*thinned, tolerance);
  thinned->Changed();
  made.push_back({mesh, tolerance, thinned});
  return thinned;
}

}  // namespace engine
