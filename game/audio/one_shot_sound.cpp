/*
 * Picks the next sample of a sound, in order or at random.
 */
#include "game/audio/one_shot_sound.h"

#include "engine/audio/audio_clip.h"
#include "engine/math/numbers.h"

namespace game {

const OneShotSound::Sample* OneShotSound::NextSample() {
  int count = static_cast<int>(samples.size());
  if (count <= 1) return count == 0 ? nullptr : &samples.front();
  int index = sequenceIndex_;
  if (playMode == PlayMode::Sequential) {
    sequenceIndex_ = (index + 1) % count;
  } else {
    index = engine::Random::Range(0, count);
    // Drawn again only once, so a repeat stays possible: with four samples and even odds it falls
    // from 1 in 4 to 1 in 16.
    if (index == lastPlayedRandomSoundIndex_) index = engine::Random::Range(0, count);
    lastPlayedRandomSoundIndex_ = index;
  }
  return &samples[static_cast<size_t>(index)];
}

void OneShotSound::Prepare() const {
  for (const Sample& sample : samples) engine::AudioClip::Prepare(sample.clip);
}

}  // namespace game
