#pragma once

#include <functional>

#include "engine/render/effects/effect_renderer.h"

namespace engine {

// The glare of a strong light in the main camera's lens: a glow around it and a few spots across the picture.
// A directional light shines along its object's forward axis, like the sun; others from where their object
// is.
class LensFlare : public EffectRenderer {
 public:
  FIELDS_OF(LensFlare, Renderer, color, brightness, fadeSpeed, directional, size)
  Color color;
  float brightness = 1;
  float fadeSpeed = 3;  // how fast it follows when something comes between; a second takes this much
  bool directional = true;
  float size = 1;

  // All of them, for pages with light of their own.
  static inline bool shown = true;
  // Whether something stands between two points; the game knows its colliders.
  static inline std::function<bool(Vec3 from, Vec3 to)> isBlocked;

  Bounds WorldBounds() const override;
  void OnCreated() override;
  void OnLateFrame() override;
  static constexpr int kOrder = 110;

 private:
  bool BuildMesh() override;
  float strength_ = 0;  // 0..1, after fading
};

}  // namespace engine
