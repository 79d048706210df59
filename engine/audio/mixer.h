#pragma once

#include <string>
#include <string_view>

namespace engine {

// Groups of sounds under one master gain, blends between named snapshots of their loudness, and parameters
// that settings write. Described in content/audio/mixer.xml. Works without a sound device too.
class AudioMixer {
 public:
  // Blends to a snapshot over so many real seconds, whatever the game's time does; 0 switches at once.
  static void TransitionTo(std::string_view snapshot, float seconds);
  static const std::string& CurrentSnapshot();

  // "MusicVolume", "EffectsVolume" in decibels, and the reverb's values. Unknown names are logged.
  static void SetParameter(std::string_view name, float value);
  static float GetParameter(std::string_view name);

  // How loud (0..1, with the master gain) and how muffled (1 = clear) a group is now.
  static float GroupGain(std::string_view group);
  static float GroupClarity(std::string_view group);

  // For an app in the background: silence, and every sound goes on afterwards where it was.
  static void Suspend(bool suspended);
};

}  // namespace engine
