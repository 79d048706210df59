#pragma once

#include <array>
#include <string>

#include "engine/core/component.h"
#include "game/data/bike_data.h"

namespace engine {
class AudioSource;
}

namespace game {

// The sound of an engine: seven loops of it, crossfaded by revolutions and load, and short sounds for single
// events. It also holds the engine's temper, for EngineSimulation.
class EngineSound : public Component {
 public:
  FIELDS(EngineSound, minRpm, maxRpm, volume, rpmClimbRate, rpmDropRate, rpmClimbRate_StartMinigame,
         rpmDropRate_StartMinigame, rpmDropRate_Air, rpmDropRate_ShiftGear, neutralLoad, rpmToLoadFactor_Up,
         rpmToLoadFactor_Down, gearShiftDuration, simulateHint_Exhaust, simulateHint_Gears)
  float minRpm = 1500, maxRpm = 11000;
  float volume = 0.8f;
  // Times the simulation's own rates.
  float rpmClimbRate = 1, rpmDropRate = 1, rpmClimbRate_StartMinigame = 1, rpmDropRate_StartMinigame = 1;
  float rpmDropRate_Air = 1, rpmDropRate_ShiftGear = 1;
  float neutralLoad = 0.5f, rpmToLoadFactor_Up = 1, rpmToLoadFactor_Down = 1;
  float gearShiftDuration = 1;  // seconds
  bool simulateHint_Exhaust = true, simulateHint_Gears = true;

  // Takes the recordings of that class. An electric engine has neither gears nor an exhaust.
  void SetEngineClass(BikeData::EngineClass engine);
  void Initialize();
  void Play();
  void Stop(float predelay);  // seconds until it fades
  bool IsPlaying() const { return isPlaying_; }

  float EngineMinRpm() const { return minRpm; }
  float EngineMaxRpm() const { return maxRpm; }
  float EngineRpm() const { return rpm_; }
  float EngineLoad() const { return load_; }
  void SetEngineRpm(float rpm) { rpm_ = std::clamp(rpm, minRpm + 1, maxRpm - 1); }
  void SetEngineLoad(float load) { load_ = Clamp01(load); }

  void PlayOneShot_Ignition() { PlayOneShot("ignition", 0.5f); }
  void PlayOneShot_GearUp() { PlayOneShot("gear_up", 0.4f); }
  void PlayOneShot_GearNeutral() { PlayOneShot("gear_neutral", 0.4f); }
  void PlayOneShot_Backfire() { PlayOneShot("backfire", 0.5f); }

  void OnPhysicsStep() override;
  static constexpr int kOrder = 1;  // after the simulation

 private:
  void PlayOneShot(std::string_view name, float loudness);

  std::string folder_;  // below the sounds' own
  std::array<AudioSource*, 7> loops_{};
  bool isPlaying_ = false;
  float rpm_ = 0, load_ = 0;
  float fade_ = 1, fadeDelay_ = -1;
};

}  // namespace game
