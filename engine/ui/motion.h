#pragma once

#include "engine/ui/ui_rect.h"

namespace engine {

// Lets its rectangle arrive with a little movement each time it is switched on. Runs in real time.
class Appear : public UiPart {
 public:
  FIELDS(Appear, from, scale, seconds, delay)
  Vec2 from;        // canvas units away from its place
  float scale = 1;  // it begins that small and springs to its size
  float seconds = 0.25f;
  float delay = 0;

  void OnEnabled() override;
  void OnLateFrame() override;
  void OnDisabled() override;

 private:
  void Show(float part);
  float time_ = -1;  // below 0: at rest
  Vec3 restingScale_{1, 1, 1};
};

// Turns its object, as gears and wheels do that tell people to wait.
class Spin : public UiPart {
 public:
  FIELDS(Spin, speed)
  float speed = -180;  // degrees a second of real time; below 0 clockwise
  void OnEnabled() override { UiRect::Of(object()).SetPivot({0.5f, 0.5f}); }
  void OnFrame() override;
};

// 0..1 to 0..1, swinging a little beyond the end.
float EaseOutBack(float part);
float EaseOut(float part);

}  // namespace engine
