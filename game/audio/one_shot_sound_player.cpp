/*
 * Plays each short sound on the next of a ring of sources made at the start. A source still busy
 * is simply taken over, and nothing sounds before the start.
 */
#include "game/audio/one_shot_sound_player.h"

#include <cmath>

#include "engine/core/object.h"
#include "engine/math/numbers.h"
#include "game/audio/audio_system.h"

namespace game {

COMPONENT(OneShotSoundPlayer);

void OneShotSoundPlayer::OnStarted() {
  for (int i = 0; i < channels; ++i)
    audioSources_.push_back(&AudioSystem::CreateSource(object(), mixerGroup, true, "OneShot"));
}

void OneShotSoundPlayer::Play(OneShotSound* sound, float predelay, float attenuation) {
  if (!sound || !instance_ || instance_->audioSources_.empty()) return;
  AudioSource& source = *instance_->audioSources_[instance_->indexer_];
  instance_->indexer_ = (instance_->indexer_ + 1) % instance_->audioSources_.size();
  const OneShotSound::Sample* sample = sound->NextSample();
  if (!sample) return;
  source.clip = sample->clip;
  // Multiplying gains adds decibels: -20 and -20 give 0.1 * 0.1 = 0.01, which is -40. Each part is
  // capped at 1 by itself.
  source.volume = AudioSystem::GetAttenuation(attenuation) * AudioSystem::GetAttenuation(sample->attenuation);
  float scatter = std::abs(sample->pitchAlternation);
  // An alternation of 0.1 gives a pitch between 0.9 and 1.1.
  source.pitch = scatter == 0 ? 1 : Random::Range(1 - scatter, 1 + scatter);
  source.Play(predelay);
}

}  // namespace game
