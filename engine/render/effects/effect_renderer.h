#pragma once

#include "engine/render/renderer.h"

namespace engine {

// Base of effects: they build their own mesh, in the world's coordinates, in every frame that shows them, and
// have nothing to do with shadows.
class EffectRenderer : public Renderer {
 public:
  const std::shared_ptr<Mesh>& SharedMesh() const override { return mesh_; }
  void OnCreated() override;

 protected:
  virtual bool BuildMesh() = 0;  // false: nothing to draw
  void ClearMesh();
  void FillTransforms(std::vector<Mat4>& transforms) const override { transforms.assign(1, Mat4{}); }

  std::shared_ptr<Mesh> mesh_;

 private:
  bool PrepareMesh() override;

  int64_t builtFrame_ = -1;
  bool isSeen_ = false;
};

}  // namespace engine
