/*
 * Picks impact sounds by the speed of a landing and hands out the engine sound of the bike's
 * object.
 */
#include "game/presentation/bike/bike_audio.h"

#include "engine/core/object.h"
#include "game/data/bike_data.h"
#include "game/presentation/bike/engine_sound.h"
#include "game/presentation/bike/race_sounds.h"

namespace game {

COMPONENT(BikeAudio);

void ImpactSounds::PlayLandingSound(float landingVelocity) const {
  // The limits belong to the softer side: 2 is silent, 4.5 still light, 7 still medium.
  if (landingVelocity <= 2) return;
  RaceSounds::Play(landingVelocity > 7      ? "impact/landing_heavy"
                   : landingVelocity > 4.5f ? "impact/landing_medium"
                                            : "impact/landing_light");
}

void ImpactSounds::PlayCrashSound() const { RaceSounds::Play("impact/crash"); }

// Null when the object has no EngineSound.
EngineSound* BikeAudio::GetEngineSound(const BikeData& bike) const {
  auto* sound = object().Find<EngineSound>();
  if (sound) sound->SetEngineClass(bike.Engine());
  return sound;
}

}  // namespace game
