/*
 * Starts the sounds of a landscape once loading is over. Each of the three components launches a
 * routine when it starts; the routine waits for its condition, asks AudioSystem for a source on
 * the component's object and sets clip and level. Ambient and self-starting environment sounds
 * then fade in, while the random player keeps its source and lets OnLateFrame start a new clip
 * whenever the last one has ended.
 */
#include "game/presentation/sound/ambient_sounds.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "game/audio/audio_system.h"
#include "game/data/find.h"
#include "game/foundation/boot_state.h"
#include "game/race/race_setup.h"
#include "game/ui/covers/loading_screen.h"

namespace game {

COMPONENT(AmbientSound);
COMPONENT(EnvironmentSound);
COMPONENT(PlayEnvironmentalSoundsRandomly);

namespace {

bool LoadingIsOver() { return BootState::allLoaded && !LoadingScreen::CoversScene(); }

// Rises in a straight line: towards 0.5 over 2 seconds it stands at 0.25 after one. A duration of
// 0 skips the loop, so nothing is divided by it.
Routine FadeIn(AudioSource& source, float targetVolume, float duration) {
  co_await NextFrame();
  for (float timer = 0; timer < duration; timer += Time::delta) {
    source.volume = timer / duration * targetVolume;
    co_await EndOfFrame();
  }
  source.volume = targetVolume;
}

AudioSource& MakePlacedSource(Object& place, float minDistance, float maxDistance) {
  AudioSource& source =
      AudioSystem::CreateSource(place, AudioSystem::EnvironmentSoundMixerGroup(), false, "Environment");
  source.minDistance = minDistance;
  source.maxDistance = maxDistance;
  return source;
}

}  // namespace

void AmbientSound::OnStarted() {
  // OnCreated has already counted this one, so 1 means it is alone. The count is read just here:
  // one that stays silent does not start when the other goes.
  if (ambientSoundRefCount == 1) task_Play();
}

Routine AmbientSound::task_Play() {
  co_await Until(LoadingIsOver);
  std::string group = AudioSystem::AmbientSoundMixerGroup();
  if (clip.empty() || group.empty()) co_return;
  AudioSource& source = AudioSystem::CreateSource(object(), group, true, "Ambient");
  source.clip = clip;
  source.loop = true;
  source.Play();
  FadeIn(source, AudioSystem::GetAttenuation(attenuation), FADE_IN_DURATION);
}

bool EnvironmentSound::EnvironmentSoundsReady() {
  return AudioSystem::Initialized() && GameSessionSetup::AllLoaded() && LoadingIsOver();
}

Routine EnvironmentSound::task_Play() {
  AudioClip::Prepare(clip);
  co_await Until(EnvironmentSoundsReady);
  if (clip.empty() || AudioSystem::EnvironmentSoundMixerGroup().empty()) co_return;
  AudioSource& source = MakePlacedSource(object(), minDistance, maxDistance);
  source.clip = clip;
  source.loop = looping;
  if (randomizeClipStartPoint) source.startAt = Random::Range(0.0f, source.Length());
  float targetVolume = AudioSystem::GetAttenuation(attenuation);
  // Without autoPlay the source gets its full level at once and is left unstarted.
  if (!autoPlay) {
    source.volume = targetVolume;
    co_return;
  }
  source.Play();
  FadeIn(source, targetVolume, FADE_IN_DURATION);
}

Routine PlayEnvironmentalSoundsRandomly::task_Initialize() {
  co_await Until(EnvironmentSound::EnvironmentSoundsReady);
  audioSource_ = &MakePlacedSource(object(), minDistance, maxDistance);
  audioSource_->volume = AudioSystem::GetAttenuation(attenuation);
}

void PlayEnvironmentalSoundsRandomly::OnLateFrame() {
  // The source is null until task_Initialize has finished waiting.
  if (!audioSource_ || audioSource_->IsPlaying() || clips.empty()) return;
  audioSource_->clip = Algorithms::RandomEntry(clips);
  audioSource_->Play(Random::Range(minPredelay, maxPredelay));
}

}  // namespace game
