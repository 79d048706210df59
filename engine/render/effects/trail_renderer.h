#pragma once

#include <deque>

#include "engine/render/effects/effect_renderer.h"

namespace engine {

// A ribbon that follows the object and faces the camera: speed lines, light trails.
class TrailRenderer : public EffectRenderer {
 public:
  FIELDS_OF(TrailRenderer, Renderer, time, startWidth, endWidth, color, endColor, minimumStep, emitting)
  float time = 0.5f;  // seconds until a piece is gone
  float startWidth = 0.1f, endWidth = 0;
  Color color, endColor{1, 1, 1, 0};
  float minimumStep = 0.1f;  // metres between two points
  bool emitting = true;

  void Clear() { points_.clear(); }
  int PointCount() const { return static_cast<int>(points_.size()); }

  Bounds WorldBounds() const override;
  void OnDisabled() override;
  void OnLateFrame() override;
  static constexpr int kOrder = 100;

 private:
  bool BuildMesh() override;
  struct Point {
    Vec3 position;
    float age;
  };
  std::deque<Point> points_;  // the newest first; it moves with the object until the next begins
};

}  // namespace engine
