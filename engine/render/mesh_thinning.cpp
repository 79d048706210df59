/*
 * Makes a copy of a mesh with fewer triangles, within a given tolerance, and remembers it by mesh
 * and tolerance. The vertices stay; only the index lists shrink.
 */
#include "engine/render/mesh_thinning.h"

#include <meshoptimizer.h>

#include <algorithm>

namespace engine {

std::shared_ptr<Mesh> Thinned(const std::shared_ptr<Mesh>& mesh, float tolerance) {
  struct Made {
    std::weak_ptr<Mesh> from;
    float tolerance;
    std::shared_ptr<Mesh> thinned;
  };
  static std::vector<Made> made;
  if (!mesh || mesh->positions.empty()) return mesh;
  // The weak pointers don't keep a source mesh alive, so entries whose source is gone are dropped
  // here.
  std::erase_if(made, [](const Made& known) { return known.from.expired(); });
  for (const Made& known : made)
    if (known.from.lock() == mesh && known.tolerance == tolerance) return known.thinned;

  std::shared_ptr<Mesh> thinned = mesh->Copy();
  const float* positions = &mesh->positions[0].x;
  size_t count = mesh->positions.size();
  // The simplifier wants its error relative to the mesh's size: 0.1 on a size of 20 becomes 0.005.
  float share = tolerance / meshopt_simplifyScale(positions, count, sizeof(Vec3));
  for (Mesh::Part& part : thinned->parts) {
    std::vector<uint32_t>& indices = part.indices;
    indices.resize(meshopt_simplify(indices.data(), indices.data(), indices.size(), positions, count,
                                    sizeof(Vec3), 0, share));
    meshopt_optimizeVertexCache(indices.data(), indices.data(), indices.size(), count);
  }
  thinned->Changed();
  made.push_back({mesh, tolerance, thinned});
  return thinned;
}

}  // namespace engine
