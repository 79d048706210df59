#include "game/audio/jingle.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "game/audio/audio_system.h"
#include "game/audio/music_player.h"

namespace game {

COMPONENT(Jingle);

namespace {
constexpr float kBlend = 0.2f;  // seconds
}

// A view may play its jingle in the frame in which it appears, before it has started.
AudioSource& Jingle::Source() {
  if (!source_) {
    source_ = &AudioSystem::CreateSource(object(), mixerGroup, true, "Jingle");
    source_->ignoreEffects = true;
    AudioClip::Prepare(clipIntro);
    AudioClip::Prepare(clipLoop);
  }
  return *source_;
}

void Jingle::Play() {
  // Begun anew while it plays, it still returns to where it first came from.
  if (!isPlaying_) activeSnapshot_ = AudioSystem::CurrentMixerSnapshot();
  StopRoutines();
  isPlaying_ = isIntro_ = true;
  skipped_ = false;
  AudioSource& source = Source();
  source.volume = 1;
  source.loop = false;
  source.clip = clipIntro;
  source.Play();
  AudioSystem::TransitionToMixerSnapshot(MixerSnapshots::SNAPSHOT_JINGLE, kBlend);
  task_PauseMusic();
}

Routine Jingle::task_PauseMusic() {
  co_await Seconds(0.5f);
  if (!std::exchange(pausedMusic_, true)) MusicPlayer::Pause();
}

void Jingle::OnPhysicsStep() {
  if (!isPlaying_ || skipped_ || !isIntro_ || source_->IsPlaying()) return;
  isIntro_ = false;
  source_->clip = clipLoop;
  source_->loop = true;
  source_->Play();
}

void Jingle::Skip() {
  if (isPlaying_ && !skipped_) task_FadeOut();
}

Routine Jingle::task_FadeOut() {
  skipped_ = true;
  for (float timer = 0; timer < FADEOUT_DURATION; timer += Time::delta) {
    source_->volume = 1 - timer / FADEOUT_DURATION;
    co_await EndOfFrame();
  }
  End();
}

void Jingle::OnDisabled() {
  if (isPlaying_) End();
}

void Jingle::End() {
  if (std::exchange(pausedMusic_, false)) MusicPlayer::Resume();
  AudioSystem::TransitionToMixerSnapshot(activeSnapshot_, kBlend);
  if (source_) source_->Stop();
  isPlaying_ = skipped_ = false;
  StopRoutines();  // or one skipped at once would still pause the songs
}

}  // namespace game
