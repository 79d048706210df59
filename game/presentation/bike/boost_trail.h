#pragma once

#include <deque>

#include "engine/math/curve.h"
#include "engine/render/effects/effect_renderer.h"
#include "engine/render/effects/gradient.h"
#include "game/frame_order.h"

namespace game {

// A glowing half tube that a wheel leaves behind while the bike boosts.
class BoostTrail : public EffectRenderer {
 public:
  // Where new slices are born, and how they are turned.
  struct ReferenceTransforms {
    FIELDS(ReferenceTransforms, position, rotation)
    Ref<Object> position, rotation;
  };
  FIELDS_OF(BoostTrail, Renderer, referenceTransforms, lifeTime, effectRadius, sizeOverLifeTime, colorsNormal)
  ReferenceTransforms referenceTransforms;
  float lifeTime = 0.5f;                                        // seconds
  float effectRadius = 0.3f;                                    // metres
  Curve sizeOverLifeTime = Curve::Linear({{0, 1}, {1, 0.6f}});  // by age, 0..1
  Gradient colorsNormal;                                        // by age

  static constexpr int CIRCLE_SEGMENTS = 16, MAX_SLICES = 128;
  static constexpr float FADEOUT_TIME = 0.2f;  // seconds

  // Off fades it out; on again soon after brings the same trail back.
  void SetEmit(bool on);
  bool Emit() const { return emit_; }
  void InitFadeOut();
  bool CompletelyFaded() const { return fade_ == Fade::FadeOut && fadeTimer_ <= 0; }
  void ClearTrail() { slices_.clear(); }
  int SliceCount() const { return static_cast<int>(slices_.size()); }
  float Opacity() const { return opacity_; }

  Bounds WorldBounds() const override;
  void OnLateFrame() override;
  static constexpr int kOrder = FrameOrder::Trails;

 private:
  enum class Fade { None, FadeIn, FadeOut };
  struct Slice {
    Vec3 position;
    Quat rotation;
    float age;  // 0..1
  };
  void Age();
  bool BuildMesh() override;

  std::deque<Slice> slices_;  // the newest first
  bool emit_ = false;
  Fade fade_ = Fade::None;
  float fadeTimer_ = 0, opacity_ = 1;
};

}  // namespace game
