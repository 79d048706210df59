#pragma once

#include <array>
#include <vector>

#include "engine/core/routine.h"
#include "engine/render/effects/particle_system.h"

namespace game {

// Puffs out of the silencer while the engine idles, and a flame when it bangs.
class ExhaustParticles : public Component {
 public:
  struct BackfireParticles {
    FIELDS(BackfireParticles, fireParticles, streakParticles, sparkParticles)
    Ref<ParticleSystem> fireParticles, streakParticles, sparkParticles;
    std::array<ParticleSystem*, 3> Particles() const {
      return {fireParticles.Get(), streakParticles.Get(), sparkParticles.Get()};
    }
  };
  // A system whose bursts grow and shrink with the pressure.
  struct IdleExhaust {
    Ref<ParticleSystem> source;
    std::vector<ParticleSystem::Burst> defaultBursts;
    void SetPressure(float pressure);
  };

  FIELDS(ExhaustParticles, idleParticles, overflowParticles, backfire)
  Ref<ParticleSystem> idleParticles;
  Ref<ParticleSystem> overflowParticles;  // the smoke after a bang
  BackfireParticles backfire;

  void Initialize();
  void StartSystem();
  void StopSystem(float predelay);       // seconds; then it dies down in one more
  void SetIdlePressure(float pressure);  // 0..1
  void TriggerBackfire();

 private:
  Routine task_Stop(float predelay);

  IdleExhaust idleSystem_;
  // Two sets take turns, so that one bang needn't be over before the next.
  std::array<std::vector<Ref<ParticleSystem>>, 2> bangs_;
  size_t nextBang_ = 0;
  bool dyingDown_ = false;
};

}  // namespace game
