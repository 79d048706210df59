#pragma once

#include <span>
#include <vector>

#include "engine/render/meshes/mesh.h"

namespace engine {

// Inside this room only: a mesh's triangles sorted into small neighbourhoods with their bounds. Decals find
// the triangles in a box by it, and cameras leave out the parts of a large mesh that they don't see.
struct MeshChunks {
  struct Chunk {
    Bounds bounds;
    uint32_t part, first, count;  // indices
  };
  uint32_t version = 0;
  std::vector<Chunk> chunks;  // by part

  // Brings the mesh's triangles into the order of its chunks.
  static const MeshChunks& Of(Mesh& mesh);

 private:
  struct Triangle {
    Vec3 middle;  // three times that
    uint32_t index;
  };
  void Split(Mesh& mesh, uint32_t part, std::span<const uint32_t> from, std::span<Triangle> triangles);
};

}  // namespace engine
