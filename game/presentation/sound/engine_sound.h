#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/audio/audio_source.h"
#include "engine/core/routine.h"
#include "game/audio/one_shot_sound_player.h"
#include "game/data/bikes/bike_data.h"
#include "game/frame_order.h"

namespace game {

// The sound of an engine: seven loops of it, crossfaded by revolutions and load, and short sounds for single
// events. It also holds the engine's temper, for EngineSimulation.
class EngineSound : public Component {
 public:
  enum SampleMatrix { Idle, OffLow, OnLow, OffMid, OnMid, OffHigh, OnHigh, kSlots };
  struct EngineSample {
    FIELDS(EngineSample, clip, attenuation, sampleRpm, minRpm, maxRpm, attenuationCurve)
    std::string clip;
    float attenuation = 0;       // decibels
    int sampleRpm = 0;           // at which it was recorded; 0 keeps its pitch
    int minRpm = 0, maxRpm = 0;  // it plays between these
    Curve attenuationCurve;      // its level across that window
  };

  FIELDS(EngineSound, mixerGroup, minRpm, maxRpm, sample_idle, sample_offLow, sample_onLow, sample_offMid,
         sample_onMid, sample_offHigh, sample_onHigh, oneShot_ignition, oneShot_gearUp, oneShot_gearNeutral,
         oneShot_backfire, rpmClimbRate, rpmDropRate, rpmClimbRate_StartMinigame, rpmDropRate_StartMinigame,
         rpmDropRate_Air, rpmDropRate_ShiftGear, neutralLoad, rpmToLoadFactor_Up, rpmToLoadFactor_Down,
         gearShiftDuration, simulateHint_Exhaust, simulateHint_Gears)
  std::string mixerGroup;
  int minRpm = 1500, maxRpm = 11000;
  EngineSample sample_idle, sample_offLow, sample_onLow, sample_offMid, sample_onMid, sample_offHigh,
      sample_onHigh;
  std::optional<OneShotSound> oneShot_ignition, oneShot_gearUp, oneShot_gearNeutral, oneShot_backfire;
  // Times the simulation's own rates.
  float rpmClimbRate = 1, rpmDropRate = 1, rpmClimbRate_StartMinigame = 1, rpmDropRate_StartMinigame = 1;
  float rpmDropRate_Air = 1, rpmDropRate_ShiftGear = 1;
  float neutralLoad = 0.5f, rpmToLoadFactor_Up = 1, rpmToLoadFactor_Down = 1;
  float gearShiftDuration = 1;  // seconds
  bool simulateHint_Exhaust = true, simulateHint_Gears = true;

  void Initialize();
  void Play();
  void Stop(float predelay);  // seconds until it dies away
  bool IsPlaying() const { return isPlaying_; }

  float EngineMinRpm() const { return static_cast<float>(minRpm); }
  float EngineMaxRpm() const { return static_cast<float>(maxRpm); }
  float EngineRpm() const { return rpm_; }
  float EngineLoad() const { return load_; }
  void SetEngineRpm(float rpm) { rpm_ = std::clamp(rpm, EngineMinRpm() + 1, EngineMaxRpm() - 1); }
  void SetEngineLoad(float load) { load_ = Clamp01(load); }

  void PlayOneShot_Ignition() { OneShotSoundPlayer::Play(oneShot_ignition); }
  void PlayOneShot_GearUp() { OneShotSoundPlayer::Play(oneShot_gearUp); }
  void PlayOneShot_GearNeutral() { OneShotSoundPlayer::Play(oneShot_gearNeutral); }
  void PlayOneShot_Backfire() { OneShotSoundPlayer::Play(oneShot_backfire); }

  bool Audible(const EngineSample& sample) const;
  float CalculatePitch(const EngineSample& sample) const;
  float CalculateVolume(const EngineSample& sample) const;

  void OnPhysicsStep() override;
  static constexpr int kOrder = FrameOrder::Sounds;

 private:
  float Weight(size_t slot) const;
  Routine task_Stop(float predelay);

  std::array<const EngineSample*, kSlots> engineSampleMatrix_{};
  std::array<Ref<AudioSource>, kSlots> audioSourceMatrix_;
  bool isPlaying_ = false, stopRequested_ = false;
  float rpm_ = 0, load_ = 0;
};

ENUM_NAMES(BikeData::EngineClass, Undefined, TwoStrokeSmall, TwoStrokeMedium, TwoStrokeLarge, FourStrokeSmall,
           FourStrokeMedium, FourStrokeLarge, Electric)

// An engine sound for each class of engine. Only the one that is asked for is switched on.
class EngineSoundCollection : public Component {
 public:
  struct SoundSetting {
    FIELDS(SoundSetting, engineClass, sound)
    BikeData::EngineClass engineClass = BikeData::EngineClass::Undefined;
    Ref<EngineSound> sound;
  };
  FIELDS(EngineSoundCollection, sounds)
  std::vector<SoundSetting> sounds;

  EngineSound* GetEngineSound(BikeData::EngineClass engineClass) const;  // null for a class without one

  void OnCreated() override;
};

}  // namespace game
