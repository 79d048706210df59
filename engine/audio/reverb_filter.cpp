/*
 * Translates the chosen place into reverb settings, taking the values from OpenAL's ready-made EFX
 * presets. Those hold linear gains and fractions, while ReverbSettings wants millibels and per
 * cent, so Settings converts them.
 */
#include "engine/audio/reverb_filter.h"

#include <AL/efx-presets.h>

#include <algorithm>
#include <cmath>
#include <iterator>

namespace engine {

COMPONENT(ReverbFilter);

namespace {

// In the order of ReverbPreset, after Off.
constexpr EFXEAXREVERBPROPERTIES kPresets[] = {
    EFX_REVERB_PRESET_ROOM,   EFX_REVERB_PRESET_HANGAR, EFX_REVERB_PRESET_ARENA,  EFX_REVERB_PRESET_CAVE,
    EFX_REVERB_PRESET_ALLEY,  EFX_REVERB_PRESET_CITY,   EFX_REVERB_PRESET_FOREST, EFX_REVERB_PRESET_MOUNTAINS,
    EFX_REVERB_PRESET_QUARRY, EFX_REVERB_PRESET_PLAIN};
// Off has no entry, so the value of the last name equals the number of presets. This catches a
// missing entry, but not a wrong order.
static_assert(std::size(kPresets) == static_cast<size_t>(ReverbPreset::Plain));

// A millibel is a hundredth of a decibel, so a gain of 0.1 gives -2000. The floor of 1e-5 gives
// -10000.
float Millibels(float gain) { return 2000 * std::log10(std::max(gain, 1e-5f)); }

}  // namespace

ReverbSettings ReverbFilter::Settings() const {
  // The defaults have room at -10000 millibels, which is as good as no reverb.
  if (reverbPreset == ReverbPreset::Off) return {};
  const EFXEAXREVERBPROPERTIES& preset = kPresets[static_cast<size_t>(reverbPreset) - 1];
  return {.room = Millibels(preset.flGain),
          .roomHF = Millibels(preset.flGainHF),
          .roomLF = Millibels(preset.flGainLF),
          .decayTime = preset.flDecayTime,
          .decayHFRatio = preset.flDecayHFRatio,
          .reflectionsLevel = Millibels(preset.flReflectionsGain),
          .reflectionsDelay = preset.flReflectionsDelay,
          .reverbLevel = Millibels(preset.flLateReverbGain),
          .reverbDelay = preset.flLateReverbDelay,
          .diffusion = 100 * preset.flDiffusion,
          .density = 100 * preset.flDensity};
}

}  // namespace engine
