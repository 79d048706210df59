/*
 * Drives the idle puffs by scaling burst counts, and the bangs by playing copied sets of systems
 * in turn. Initialize must run first, as it keeps the unscaled bursts and makes the copies.
 * Stopping is a routine that lowers the pressure over a second and then deactivates the object.
 */
#include "game/presentation/bike/exhaust_particles.h"

#include <algorithm>

#include "engine/core/object.h"
#include "engine/core/time.h"

namespace game {

COMPONENT(ExhaustParticles);

void ExhaustParticles::IdleExhaust::SetPressure(float pressure) {
  if (!source) return;
  auto pressed = [pressure](int count) {
    return static_cast<int>(static_cast<float>(count) * std::max(pressure, 0.0f));
  };
  // Starts from the defaults each time, so that repeated calls don't compound. A count of 10
  // becomes 5 at pressure 0.5 and, cut to a whole number, 2 at 0.25.
  source->bursts = defaultBursts;
  for (ParticleSystem::Burst& burst : source->bursts) {
    burst.low = pressed(burst.low);
    burst.high = pressed(burst.high);
  }
}

void ExhaustParticles::Initialize() {
  idleSystem_ = {idleParticles, idleParticles->bursts};
  auto [fire, streak, spark] = backfire.Particles();
  for (std::vector<Ref<ParticleSystem>>& bang : bangs_)
    for (const ParticleSystem* source : {overflowParticles.Get(), spark, fire, streak})
      bang.push_back(Object::Copy(source->object(), source->object().Parent()).Find<ParticleSystem>());
}

void ExhaustParticles::StartSystem() {
  // A stop still under way would otherwise deactivate the object again after this restart.
  StopRoutines();
  object().SetActive(true);
  nextBang_ = 0;
  dyingDown_ = false;
  idleParticles->Play();
  SetIdlePressure(1);
}

void ExhaustParticles::StopSystem(float predelay) {
  if (object().IsActive()) task_Stop(predelay);
}

Routine ExhaustParticles::task_Stop(float predelay) {
  co_await Seconds(predelay);
  // From here on SetIdlePressure is ignored, so that outside calls can't disturb the decline.
  dyingDown_ = true;
  for (float timer = 0; timer < 1;) {
    co_await EndOfFrame();
    timer += Time::delta;
    idleSystem_.SetPressure(1 - timer);
  }
  object().SetActive(false);
}

void ExhaustParticles::SetIdlePressure(float pressure) {
  if (!dyingDown_) idleSystem_.SetPressure(pressure);
}

void ExhaustParticles::TriggerBackfire() {
  for (const Ref<ParticleSystem>& system : bangs_[nextBang_]) system->Play();
  nextBang_ = (nextBang_ + 1) % bangs_.size();
}

}  // namespace game
