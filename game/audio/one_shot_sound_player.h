#pragma once

#include <optional>

#include "engine/audio/audio_source.h"
#include "engine/core/only.h"
#include "game/audio/one_shot_sound.h"

namespace game {

// Plays the bike's short sounds on a few channels in turn; the oldest sound gives way.
class OneShotSoundPlayer : public Only<OneShotSoundPlayer> {
 public:
  FIELDS(OneShotSoundPlayer, mixerGroup, channels)
  std::string mixerGroup;
  int channels = 4;

  // `attenuation` is added to the sample's own decibels.
  static void Play(OneShotSound* sound, float attenuation) { Play(sound, 0, attenuation); }
  static void Play(OneShotSound* sound, float predelay, float attenuation);
  static void Play(std::optional<OneShotSound>& sound, float predelay = 0) {
    if (sound) Play(&*sound, predelay, 0);
  }

  void OnStarted() override;

 private:
  std::vector<Ref<AudioSource>> audioSources_;
  size_t indexer_ = 0;
};

}  // namespace game
