#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

// A short sound in several takes, so that it is seldom the same twice in a row.
class OneShotSound {
 public:
  static constexpr int SOUND_INDEX_NOT_YET_PLAYED = -1;
  enum class PlayMode { Sequential, Random };
  struct Sample {
    FIELDS(Sample, clip, attenuation, pitchAlternation)
    std::string clip;
    float attenuation = 0;       // decibels
    float pitchAlternation = 0;  // the pitch lies up to this far from 1
  };

  FIELDS(OneShotSound, id, playMode, samples)
  std::string id;
  PlayMode playMode = PlayMode::Sequential;
  std::vector<Sample> samples;

  const Sample* NextSample();  // null when it has none
  void Reset() { sequenceIndex_ = 0; }
  void Prepare() const;  // has its clips decoded ahead

 private:
  int sequenceIndex_ = 0, lastPlayedRandomSoundIndex_ = SOUND_INDEX_NOT_YET_PLAYED;
};
ENUM_NAMES(OneShotSound::PlayMode, Sequential, Random)

}  // namespace game
