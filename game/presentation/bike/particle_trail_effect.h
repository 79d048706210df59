#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/render/effects/particle_system.h"

namespace game {

// The glitter that a rider has chosen to leave behind after a good move. It plays for a while and then
// freezes, so that it stays in the air where he has been.
class ParticleTrailEffect : public Component {
 public:
  FIELDS(ParticleTrailEffect, effectTime, parentParticlesToPause, particlesToStop)
  float effectTime = 2;                                     // seconds
  std::vector<Ref<ParticleSystem>> parentParticlesToPause;  // each with those below it
  std::vector<Ref<ParticleSystem>> particlesToStop;         // these vanish instead: they cling to the bike

  void Play();
  void Pause();
  void StartWaitTimer();
  void OnStarted() override { StartWaitTimer(); }

 private:
  Routine WaitTimer();
};

}  // namespace game
