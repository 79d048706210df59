/*
 * Writes the player's sound settings, the snapshot for a video ad and the reverb of a scene into
 * the mixer. The levels found there at the start are kept as those of "on", and switching off
 * replaces them with near silence. Switches and snapshots go through instance_, while the reverb,
 * the hashes, the gains and the making of sources need no instance. OnStarted has to run before a
 * volume is written.
 */
#include "game/audio/audio_system.h"

#include <cmath>

#include "engine/audio/audio_source.h"
#include "engine/audio/mixer.h"
#include "engine/core/object.h"
#include "engine/math/numbers.h"
#include "game/audio/global_audio_listener.h"
#include "game/audio/music_player.h"
#include "game/foundation/settings.h"

namespace game {

COMPONENT(AudioSystem);

void AudioSystem::OnStarted() {
  // A second root must not read the mixer, which may hold silence by then.
  if (instance_.Get() != this) return;
  musicEnabled_ = Settings::MusicOn();
  sfxEnabled_ = Settings::SoundsOn();
  // Both levels are read before ApplyVolumes first writes to the mixer; read later, a bus that is
  // switched off would give -80 as its level for "on".
  attenuation_Music = AudioMixer::GetParameter(AUDIO_BUS_MUSIC);
  attenuation_Sfx = AudioMixer::GetParameter(AUDIO_BUS_SFX);
  initialized_ = true;
  ApplyVolumes();
}

void AudioSystem::OnAppPaused(bool paused) { AudioMixer::Suspend(paused); }

// The mixer outlives a reload of the game, and the next root must not take silence for the level of "on".
void AudioSystem::OnDestroyed() {
  // A root that never got through its start isn't initialized, so ApplyVolumes then leaves the
  // mixer as it is.
  musicEnabled_ = sfxEnabled_ = true;
  ApplyVolumes();
}

void AudioSystem::ApplyVolumes() const {
  constexpr float kSilence = -80;  // decibels
  if (!initialized_) return;       // the start will read the settings
  AudioMixer::SetParameter(AUDIO_BUS_MUSIC, musicEnabled_ ? attenuation_Music : kSilence);
  AudioMixer::SetParameter(AUDIO_BUS_SFX, sfxEnabled_ ? attenuation_Sfx : kSilence);
}

void AudioSystem::OnToggleMusic() {
  if (!instance_) return;
  instance_->musicEnabled_ = Settings::MusicOn();
  instance_->ApplyVolumes();
}

void AudioSystem::OnToggleSfx() {
  if (!instance_) return;
  instance_->sfxEnabled_ = Settings::SoundsOn();
  instance_->ApplyVolumes();
}

std::string AudioSystem::AmbientSoundMixerGroup() {
  return instance_ ? instance_->ambientSoundMixerGroup : "";
}

std::string AudioSystem::EnvironmentSoundMixerGroup() {
  return instance_ ? instance_->environmentSoundMixerGroup : "";
}

std::string AudioSystem::CurrentMixerSnapshot() {
  return instance_ && instance_->snapshots ? instance_->snapshots->CurrentSnapshot() : "";
}

void AudioSystem::TransitionToMixerSnapshot(std::string_view snapshotName, float duration) {
  if (instance_ && instance_->snapshots) instance_->snapshots->TransitionTo(snapshotName, duration);
}

void AudioSystem::BeginVideoAd() {
  if (!instance_) return;
  // A second beginning without an end between would leave the game silent for good.
  if (!std::exchange(instance_->inVideoAd_, true)) {
    MusicPlayer::Pause();
    // Taken before the transition below, or the ad's own snapshot would be the one to return to. A
    // repeated beginning skips this block and only asks for the ad's snapshot again.
    instance_->activeSnapshot_ = CurrentMixerSnapshot();
  }
  TransitionToMixerSnapshot(MixerSnapshots::SNAPSHOT_VIDEO_AD, 0);
}

void AudioSystem::EndVideoAd() {
  // An end without a beginning is ignored. Its Resume would otherwise use up a pause that belongs
  // to someone else, such as a jingle, because MusicPlayer only counts them.
  if (!instance_ || !std::exchange(instance_->inVideoAd_, false)) return;
  MusicPlayer::Resume();
  TransitionToMixerSnapshot(instance_->activeSnapshot_, 0.3f);
}

void AudioSystem::ApplyReverbPreset(ReverbPreset preset) {
  ReverbFilter* filter = GlobalAudioListener::ReverbFilter();
  // Without a listener or a filter on it, the mixer keeps the reverb it has.
  if (!filter) return;
  filter->reverbPreset = preset;
  ReverbSettings reverb = filter->Settings();
  AudioMixer::SetParameter("ReverbRoom", reverb.room);
  AudioMixer::SetParameter("ReverbRoomHF", reverb.roomHF);
  AudioMixer::SetParameter("ReverbRoomLF", reverb.roomLF);
  AudioMixer::SetParameter("ReverbDecayTime", reverb.decayTime);
  AudioMixer::SetParameter("ReverbDecayHFRatio", reverb.decayHFRatio);
  AudioMixer::SetParameter("ReverbReflections", reverb.reflectionsLevel);
  AudioMixer::SetParameter("ReverbReflectDelay", reverb.reflectionsDelay);
  AudioMixer::SetParameter("ReverbAmount", reverb.reverbLevel);
  AudioMixer::SetParameter("ReverbDelay", reverb.reverbDelay);
  AudioMixer::SetParameter("ReverbDiffusion", reverb.diffusion);
  AudioMixer::SetParameter("ReverbDensity", reverb.density);
}

int AudioSystem::GetSoundHash(std::string_view id) {
  // UISounds stores this value for its entries and looks ids up by it, so both sides have to use
  // the same function.
  return static_cast<int>(HashName(id.data(), id.size()));
}

float AudioSystem::GetAttenuation(float decibels) {
  // Twenty decibels are a factor of ten: -20 gives 0.1 and -40 gives 0.01. Anything from 0 upwards
  // gives 1, so a sound can be lowered but not raised.
  return decibels >= 0 ? 1 : std::pow(10.0f, decibels / 20);
}

AudioSource& AudioSystem::CreateSource(Object& parentTo, std::string_view mixerGroup, bool is2d,
                                       std::string name) {
  AudioSource& source = Object::Make(std::move(name), &parentTo).Add<AudioSource>();
  source.volume = 0;
  source.spatial = !is2d;
  source.group = mixerGroup;
  return source;
}

}  // namespace game
