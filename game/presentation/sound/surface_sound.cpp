/*
 * Turns relative speed into a loop's pitch, and pressure into an impact sound, falling back on the
 * others when the preferred one is missing.
 */
#include "game/presentation/sound/surface_sound.h"

#include <array>

namespace game {

COMPONENT(SurfaceSound);

float SurfaceSound::Loop::ConvertRelativeSpeedToPitch(float relativeSpeed) const {
  if (pitchAlternate == 0) return basePitch;
  // With basePitch 1 and pitchAlternate 0.2 the pitch runs from 0.9 to 1.7.
  return basePitch * Lerp(1 - pitchAlternate / 2, 1.5f + pitchAlternate, Clamp01(relativeSpeed));
}

OneShotSound* SurfaceSound::Impacts::GetImpact(float pressure) {
  std::array choices = pressure < 0.3f   ? std::array{&light, &medium, &heavy}
                       : pressure < 0.6f ? std::array{&medium, &light, &heavy}
                                         : std::array{&heavy, &medium, &light};
  for (std::optional<OneShotSound>* choice : choices)
    if (*choice) return &**choice;
  return nullptr;
}

}  // namespace game
