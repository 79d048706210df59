#pragma once

#include <array>
#include <string>

#include "engine/core/component.h"

namespace engine {
class AudioSource;
}

namespace game {
using namespace engine;

struct BikeData;

// The sound of an engine: seven loops of it, crossfaded by revolutions and load, and short sounds for single
// events.
class EngineSound : public Component {
 public:
  FIELDS(EngineSound, minRpm, maxRpm, volume)
  float minRpm = 1500, maxRpm = 11000;
  float volume = 0.8f;

  void Initialize(const BikeData& bike);  // takes the recordings of its class
  void Play() { playing_ = true; }
  void Stop(float delay);
  void SetEngine(float rpm, float load);  // every physics step
  void PlayOneShot(std::string_view name,
                   float volume = 1);  // "ignition", "gear_up", "gear_neutral", "backfire"

 private:
  std::string folder_;
  std::array<AudioSource*, 7> loops_{};
  bool playing_ = false;
  float fade_ = 1, fadeDelay_ = -1;
};

}  // namespace game
