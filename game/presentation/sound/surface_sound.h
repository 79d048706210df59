#pragma once

#include <optional>

#include "game/audio/one_shot_sound.h"
#include "game/race/track/surface_material.h"

namespace game {

// What one kind of ground sounds like under the tyres.
class SurfaceSound : public Component {
 public:
  struct Loop {
    FIELDS(Loop, clip, attenuation, basePitch, pitchAlternate)
    std::string clip;
    float attenuation = 0;  // decibels
    float basePitch = 1;
    float pitchAlternate = 0;  // how far speed moves the pitch

    float ConvertRelativeSpeedToPitch(float relativeSpeed) const;
  };
  // For the moment in which the bike gets onto it.
  struct Impacts {
    FIELDS(Impacts, light, medium, heavy)
    std::optional<OneShotSound> light, medium, heavy;

    OneShotSound* GetImpact(float pressure);  // 0..1; the nearest that there is, or null
  };

  FIELDS(SurfaceSound, surfaceType, roll, scrub, impacts)
  SurfaceMaterialType surfaceType = SurfaceMaterialType::Undefined;
  Loop roll, scrub;
  Impacts impacts;
};

}  // namespace game
