/*
 * Lets the particle systems run for effectTime seconds, then freezes one group and stops the
 * other.
 */
#include "game/presentation/bike/particle_trail_effect.h"

namespace game {

COMPONENT(ParticleTrailEffect);

void ParticleTrailEffect::Play() {
  StartWaitTimer();
  for (const Ref<ParticleSystem>& system : parentParticlesToPause)
    if (system) system->Play();
}

void ParticleTrailEffect::Pause() {
  for (const Ref<ParticleSystem>& system : parentParticlesToPause)
    if (system) system->Pause();
  for (const Ref<ParticleSystem>& system : particlesToStop)
    if (system) system->Stop(false, true);
}

void ParticleTrailEffect::StartWaitTimer() {
  // Drops the earlier wait, which would otherwise freeze a trail that has just been played again.
  StopRoutines();
  WaitTimer();
}

Routine ParticleTrailEffect::WaitTimer() {
  co_await Seconds(effectTime);
  Pause();
}

}  // namespace game
