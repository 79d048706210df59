#pragma once

#include "engine/core/component.h"

namespace engine {

enum class ReverbPreset { Off, Room, Hangar, Arena, Cave, Alley, City, Forest, Mountains, Quarry, Plain };
ENUM_NAMES(ReverbPreset, Off, Room, Hangar, Arena, Cave, Alley, City, Forest, Mountains, Quarry, Plain)

// How a place echoes, in the units of the mixer's reverb parameters.
struct ReverbSettings {
  float room = -10000, roomHF = 0, roomLF = 0;  // millibels
  float decayTime = 1;                          // seconds
  float decayHFRatio = 0.5f;
  float reflectionsLevel = -10000, reflectionsDelay = 0.02f;  // millibels, seconds
  float reverbLevel = 0, reverbDelay = 0.04f;
  float diffusion = 100, density = 100;  // per cent
};

// Beside the listener: the kind of place that it is in.
class ReverbFilter : public Component {
 public:
  FIELDS(ReverbFilter, reverbPreset)
  ReverbPreset reverbPreset = ReverbPreset::Off;

  ReverbSettings Settings() const;
};

}  // namespace engine
