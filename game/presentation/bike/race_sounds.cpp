/*
 * Plays a clip on an idle source of one shared object and adds a source only when all are busy, so
 * that overlapping sounds don't cut each other off.
 */
#include "game/presentation/bike/race_sounds.h"

#include <string>

#include "engine/audio/audio_source.h"
#include "engine/core/scene.h"

namespace game {

void RaceSounds::Play(std::string_view clip, float delay, float volume) {
  Object& player = Scenes::Persistent("RaceSounds");
  AudioSource* free = nullptr;
  for (AudioSource* source : player.FindAll<AudioSource>())
    if (!source->IsPlaying()) free = source;
  if (!free) free = &player.Add<AudioSource>();
  free->clip = "audio/" + std::string(clip);
  free->group = "Interface";
  free->volume = volume;
  free->ignoreEffects = true;
  free->Play(delay);
}

}  // namespace game
