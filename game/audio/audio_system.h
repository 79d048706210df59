#pragma once

#include <string>
#include <string_view>

#include "engine/audio/reverb_filter.h"
#include "engine/core/only.h"
#include "game/audio/mixer_snapshots.h"

namespace engine {
class AudioSource;
}

namespace game {

// The root of all sound: keeps the mixer at what the player chose and at the snapshot of the situation, and
// makes the sources that everything plays through. Without it (content/audio/root.xml) its calls do nothing.
class AudioSystem : public Only<AudioSystem> {
 public:
  static constexpr std::string_view AUDIO_BUS_MUSIC = "MusicVolume", AUDIO_BUS_SFX = "EffectsVolume";

  FIELDS(AudioSystem, ambientSoundMixerGroup, environmentSoundMixerGroup, snapshots)
  std::string ambientSoundMixerGroup, environmentSoundMixerGroup;
  Ref<MixerSnapshots> snapshots;

  static bool Initialized() { return instance_ && instance_->initialized_; }
  static bool MusicEnabled() { return instance_ && instance_->musicEnabled_; }
  static bool SfxEnabled() { return instance_ && instance_->sfxEnabled_; }  // nothing calls it
  static std::string AmbientSoundMixerGroup();
  static std::string EnvironmentSoundMixerGroup();

  // After the setting has changed.
  static void OnToggleMusic();
  static void OnToggleSfx();

  static std::string CurrentMixerSnapshot();
  static void TransitionToMixerSnapshot(std::string_view snapshotName, float duration);  // real seconds
  static void BeginVideoAd();
  static void EndVideoAd();
  static void ApplyReverbPreset(engine::ReverbPreset preset);

  static int GetSoundHash(std::string_view id);
  static float GetAttenuation(float decibels);  // as a gain, at most 1
  // On a new object below `parentTo`; silent until it is given a volume.
  static engine::AudioSource& CreateSource(engine::Object& parentTo, std::string_view mixerGroup, bool is2d,
                                           std::string name);

  void OnStarted() override;
  void OnAppPaused(bool paused) override;
  void OnDestroyed() override;

 private:
  void ApplyVolumes() const;

  bool initialized_ = false, musicEnabled_ = false, sfxEnabled_ = false, inVideoAd_ = false;
  float attenuation_Music = 0, attenuation_Sfx = 0;  // decibels while switched on
  std::string activeSnapshot_;                       // to return to after a video
};

}  // namespace game
