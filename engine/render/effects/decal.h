#pragma once

#include "engine/render/effects/effect_renderer.h"

namespace engine {

// Paints a picture onto whatever solid surfaces lie in a box, along the object's forward axis: blob shadows,
// light spots, marks. Give it a see-through material such as "Mark" or "BlobShadow".
class Decal : public EffectRenderer {
 public:
  FIELDS_OF(Decal, Renderer, size, layers, opacity, steepest, moves)
  Vec3 size{1, 1, 1};  // width, height, and how far it reaches forwards
  std::string layers;  // "Road|Terrain"; empty = all
  float opacity = 1;
  float steepest = 80;  // degrees between the surface and the direction of the light that still get paint
  bool moves = true;    // false: painted once, for marks that stay

  // Looks for surfaces again. Happens by itself in every picture while `moves` is set.
  void Repaint();

  Bounds WorldBounds() const override;
  void OnCreated() override;

 private:
  bool BuildMesh() override;
  void Paint(const Renderer& surface, const Mat4& toBox);

  uint32_t mask_ = 0xffffffffu;
  bool painted_ = false;
};

}  // namespace engine
