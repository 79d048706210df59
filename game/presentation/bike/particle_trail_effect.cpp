#include "game/presentation/bike/particle_trail_effect.h"

namespace game {

COMPONENT(ParticleTrailEffect);

void ParticleTrailEffect::Play() {
  for (const Ref<ParticleSystem>& system : parentParticlesToPause)
    if (system) system->Play();
}

}  // namespace game
