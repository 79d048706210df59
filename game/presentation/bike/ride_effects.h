#pragma once

#include "engine/core/object.h"

namespace engine {
class ParticleSystem;
}  // namespace engine

namespace game {
using namespace engine;

class BikeVisualization;

// What the wheels throw up and leave behind: dust from the driven wheel, more of it in drifts and at
// landings.
class RideEffects : public Component {
 public:
  FIELDS(RideEffects, rearDust, frontDust, landingDust)
  Ref<Object> rearDust, frontDust,
      landingDust;  // particle systems, moved to where the wheels touch the ground

  void OnStarted() override;
  void OnLateFrame() override;
  static constexpr int kOrder = 50;  // after the chassis, before the particles

 private:
  Ref<BikeVisualization> bike_;
  Ref<Object> rearAxle_, frontAxle_;
  bool wasAirborne_ = false;
};

}  // namespace game
