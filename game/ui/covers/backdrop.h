#pragma once

#include "engine/ui/graphic.h"

namespace game {

// A desert under a low sun that drifts by: behind the loading screen, and behind pages without a scene of
// their own. Drawn from a few curves, so it fits every window.
class Backdrop : public engine::Graphic {
 public:
  FIELDS_OF(Backdrop, engine::Graphic, speed, horizon, rider)
  float speed = 1;        // 0 stands still
  float horizon = 0.42f;  // part of the height
  Ref<UiRect> rider;      // if any: jumps over the dunes; anchored at the lower left corner

  void OnFrame() override;

 protected:
  uint64_t Look() const override;
  void Build(engine::FlatMesh& mesh, engine::Vec2 size, float scale) override;

 private:
  float way_ = 0;  // seconds at speed 1
};

}  // namespace game
