#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

class Material;
struct MeshChunks;
struct MeshGpu;

// The upright box around a box that `pose` has moved and turned.
Bounds MovedBounds(const Bounds& bounds, const Mat4& pose);

// Triangles with their attributes, readable at any time. Fill the arrays and hand the mesh to a renderer;
// after later changes call Changed(). The front of a triangle (a, b, c) is where cross(b - a, c - a) points
// to.
class Mesh {
 public:
  // Triangles that share a material.
  struct Part {
    std::vector<uint32_t> indices;
    std::shared_ptr<Material> material;  // for renderers that don't choose their own
  };
  // Up to four bones that move a vertex, numbered as in `bones`; the weights sum up to 255.
  struct Influence {
    uint8_t bone[4] = {};
    uint8_t weight[4] = {255, 0, 0, 0};
  };
  struct Bone {
    std::string name;
    Mat4 bindPose;  // from the mesh to the bone, as the mesh was modelled
  };
  // A second shape: how far each vertex moves at weight 1.
  struct Blend {
    std::string name;
    std::vector<Vec3> positions, normals;
  };

  // One of many copies of the whole mesh that are drawn in a single call.
  struct Instance {
    Mat4 pose;    // in the mesh's space
    Color color;  // multiplies the vertices' own
    Vec3 normal;  // lit as if it faced this way, like grass that melts into the ground; zero: by its own
                  // normals
  };

  // "models/bike#Frame", or "models/bike" for its first mesh. Also "cube", "sphere", "cylinder", "plane" (y
  // up) and "quad" (facing -z), all of size 1. Shared by all who ask; copy it before changing it.
  static std::shared_ptr<Mesh> Load(std::string_view path);
  std::shared_ptr<Mesh> Copy() const;

  std::string name;
  std::vector<Vec3> positions;
  // As long as `positions`, or empty.
  std::vector<Vec3> normals;
  std::vector<Vec2> uv, uv2;
  std::vector<ByteColor> colors;
  std::vector<Influence> influences;
  std::vector<Part> parts = std::vector<Part>(1);
  std::vector<Bone> bones;
  std::vector<Blend> blends;
  std::vector<Instance> instances;  // empty: drawn once, as it is. For lit surfaces without bones.

  // Smooth normals from the triangles; vertices at the same place are not joined.
  void ComputeNormals();
  void AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
    parts[0].indices.insert(parts[0].indices.end(), {a, b, c});
  }
  // Adds another mesh's vertices and triangles, moved by `pose`; parts with the same number are joined.
  void Append(const Mesh& other, const Mat4& pose);
  // Gives back the room that growing arrays have left over.
  void ShrinkToFit();
  // Takes over the arrays at the next picture. `bounds` is measured again unless `keepBounds` is set.
  void Changed();
  bool keepBounds = false;
  // Set for a mesh that never changes again: once the graphics card has them, its normals, colours and places
  // in pictures are given up. Its shape stays readable.
  bool isFinal = false;
  Bounds bounds;
  int TriangleCount() const;  // of one copy
  uint32_t Version() const { return version_; }

  // Belong to the renderer.
  mutable std::shared_ptr<MeshChunks> chunks;
  mutable std::shared_ptr<MeshGpu> gpu;

 private:
  uint32_t version_ = 0;
};

}  // namespace engine
