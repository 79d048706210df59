#pragma once

#include "engine/core/component.h"
#include "engine/render/particle_system.h"

namespace game {
using namespace engine;

// Smoke out of the silencer while the engine idles, and a flame when it bangs.
class ExhaustParticles : public Component {
 public:
  FIELDS(ExhaustParticles, idleParticles, fireParticles, sparkParticles, pipeEnd)
  Ref<ParticleSystem> idleParticles, fireParticles, sparkParticles;
  Vec3 pipeEnd{0.126f, 0.24f, -0.78f};  // seen from the bike's engine

  void SetIdlePressure(float pressure);  // 0..1
  void TriggerBackfire();

  void OnStarted() override;
  void OnLateFrame() override;

 private:
  Ref<Object> engine_;
};

}  // namespace game
