/*
 * Picks a landing sound by the speed of the hit and readies the landing and crash sounds.
 */
#include "game/presentation/sound/impact_sounds.h"

namespace game {

COMPONENT(ImpactSounds);

ImpactSounds::ImpactSetting* ImpactSounds::GetSetting(float hitVelocity) {
  // The highest goes first: with minima of 2, 5 and 9, a hit of 6 fails high and takes medium.
  for (ImpactSetting* setting : {&impactHigh, &impactMedium, &impactLight})
    if (hitVelocity > setting->minVelocity) return setting;
  return nullptr;
}

void ImpactSounds::PlayLandingSound(float hitVelocity) {
  if (ImpactSetting* setting = GetSetting(hitVelocity)) OneShotSoundPlayer::Play(&setting->sound, 0);
}

void ImpactSounds::Prepare() const {
  for (const OneShotSound* sound : {&impactLight.sound, &impactMedium.sound, &impactHigh.sound, &crash})
    sound->Prepare();
}

}  // namespace game
