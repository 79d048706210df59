#pragma once

#include "engine/render/renderer.h"

namespace engine {

// Paints a picture onto whatever solid surfaces lie in a box, along the object's forward axis: blob shadows,
// light spots, marks. Give it a see-through material such as "Mark" or "BlobShadow".
class Decal : public Renderer {
 public:
  FIELDS_OF(Decal, Renderer, size, layers, opacity, steepest, moves)
  Vec3 size{1, 1, 1};  // width, height, and how far it reaches forwards
  std::string layers;  // "Road|Terrain"; empty = all
  float opacity = 1;
  float steepest = 80;  // degrees between the surface and the direction of the light that still get paint
  bool moves = true;    // false: painted once, for marks that stay

  // Looks for surfaces again. Happens by itself in every picture while `moves` is set.
  void Repaint();

  const std::shared_ptr<Mesh>& SharedMesh() const override { return mesh_; }
  Bounds WorldBounds() const override;
  void OnCreated() override;

 private:
  void FillTransforms(std::vector<Mat4>& transforms) const override { transforms.assign(1, Mat4{}); }
  bool PrepareMesh() override;
  void Paint(const Renderer& surface, const Mat4& toBox);

  std::shared_ptr<Mesh> mesh_;
  uint32_t mask_ = 0xffffffffu;
  int64_t builtFrame_ = -1;
};

}  // namespace engine
